import { randomBytes, randomUUID } from 'node:crypto';
import type { WSContext } from 'hono/ws';
import { type Account, seedAccounts } from './records/accounts';
import { seedAppraisals } from './records/appraisals';
import { seedAssessments, seedReviews } from './records/assessments';
import { seedAttendance } from './records/attendance';
import { seedClassroomRecords } from './records/classroom';
import { seedCourseNews } from './records/courseNews';
import { seedCourseRecords } from './records/courses';
import { seedPosts } from './records/discussions';
import { seedDocuments } from './records/documents';
import { seedEvaluations } from './records/evaluations';
import type { Message, SchoolEvent } from './records/events';
import { seedLearning } from './records/learning';
import { seedOpenCourses } from './records/openCourses';
import { seedReflections } from './records/reflections';
import { filesOf, seedResources, type View } from './records/resources';
import { type Application, type Feedback, seedPlaces, type WebSignIn } from './records/schools';
import { seedSubgroupRecords } from './records/subgroups';
import { seedSupervisions } from './records/supervision';
import { seedAttachments, seedSystemRecords } from './records/system';
import { seedTaskRecords } from './records/tasks';
import { refuse } from './refusal';

type Sign = {
  account: string;
  /** the sign-in to which it belongs: people may be signed in on several devices */
  device: string;
  refresh: boolean;
  state: 'valid' | 'expired' | 'revoked';
};

/** All data of the school: plain records, created at every start with times relative to now. */
export function seedSchool() {
  const known = seedCourseRecords();
  const open = seedOpenCourses();
  const courseRecords = {
    courses: [...known.courses, ...open.courses],
    members: [...known.members, ...open.members],
    classes: [...known.classes, ...open.classes],
  };
  const accounts = seedAccounts();
  const resources = seedResources();
  const taskRecords = seedTaskRecords(resources);
  const disks = seedDocuments();
  return {
    accounts,
    places: seedPlaces(accounts),
    applications: [] as Application[],
    feedback: [] as Feedback[],
    attachments: seedAttachments(),
    webSignIns: [{ id: 'web-1', state: 'open' }] as WebSignIn[],
    ...courseRecords,
    ...seedCourseNews(courseRecords.courses),
    /** all events, oldest first */
    events: [] as SchoolEvent[],
    messages: [] as Message[],
    /** pairs of people */
    friends: [] as string[][],
    resources,
    views: [] as View[],
    posts: seedPosts(),
    ...disks,
    files: filesOf([...resources, ...disks.documents]),
    /** what the object store holds, by key */
    objects: new Map<string, { mimetype: string; bytes: Uint8Array }>(),
    ...seedLearning(),
    ...seedSubgroupRecords(),
    ...taskRecords,
    ...seedClassroomRecords(),
    ...seedSystemRecords(),
    appraisals: seedAppraisals(),
    ...seedEvaluations(),
    reflections: seedReflections(),
    attendance: seedAttendance(),
    supervisions: seedSupervisions(),
    assessments: seedAssessments(),
    reviews: seedReviews(),
    /** access and refresh tokens that were handed out */
    tokens: new Map<string, Sign>(),
    /** signatures for the message channel, by person */
    signatures: new Map<string, string>(),
    /** the devices with which each person is connected to that channel */
    lines: new Map<string, Set<WSContext>>(),
    /** text-message codes by phone number, newest last */
    codes: new Map<string, string[]>(),
    /** keys with which apps encrypt form fields, by kind: phone, e-mail, password, login name */
    fieldKeys: Object.fromEntries(['1', '2', '5', '6'].map((kind) => [kind, randomBytes(8).toString('hex')])),
  };
}
export type School = ReturnType<typeof seedSchool>;

/** A fresh pair of tokens for a person, on a new device or on one where they are signed in. */
export function signIn(school: School, { authorId }: Account, device: string = randomUUID()) {
  const token = (refresh: boolean) => {
    const text = randomBytes(24).toString('hex');
    school.tokens.set(text, { account: authorId, device, refresh, state: 'valid' });
    return text;
  };
  return { access_token: token(false), refresh_token: token(true) };
}

/** Whose token this is, while it still counts. */
export function bearer(school: School, token: string | undefined) {
  const sign = school.tokens.get(token ?? '');
  if (sign?.state !== 'valid' || sign.refresh) return undefined;
  return school.accounts.find(({ authorId }) => authorId === sign.account);
}

/** Finds the person whom a test or a request names by phone, school account or id. */
export const person = (school: School, name: string) =>
  school.accounts.find((account) => [account.phone, account.loginName, account.authorId, account.id].includes(name)) ??
  refuse(40404, 'user not found');
