/*
 * Lets supervisors list courses, write feedback on them and delete it, and reports how a course is
 * built and used. Feedback is kept in `school.supervisions` and belongs to the user in
 * `supervisorUserId`; `ownFeedback` guards both changing and deleting it. Two different rights
 * apply: `needSupervisor` looks at the caller's departments, while `watchedCourse` looks at their
 * role in one course. The figures are worked out from the school's records on every request and
 * are not stored.
 */
import { randomUUID } from 'node:crypto';
import { courseAt, pageOf, recordOf } from '../course';
import { paths } from '../prefixes';
import { type Course, daysFromNow } from '../records/courses';
import { terms } from '../records/schools';
import { type Supervision, supervisorTemplate } from '../records/supervision';
import { refuse } from '../refusal';
import { ROLE, roleIn } from '../rights';
import type { School } from '../school';
import { type Call, type Caller, on, open, service } from '../service';
import { anyText, list, number, oneOf, optional, record, text } from '../shapes';
import { storeAt } from '../store';
import { liveTree } from '../trees';
import { teachersOf } from './courses';

const SUPERVISOR = 'JS007';
/**
 * The role is held per department, and holding it in one is enough.
 */
const isSupervisor = ({ me }: Caller) => me.departments.some(({ roleCode }) => roleCode === SUPERVISOR);
const needSupervisor = (caller: Caller) => isSupervisor(caller) || refuse(403, '没有督导权限');

const siteOf = (call: Caller & Pick<Call, 'origin'>, course: Course) => {
  const { term_name, domain_name, cover_img } = recordOf(call, course);
  return {
    siteId: course.site_id,
    siteName: course.name,
    termName: term_name,
    domainName: domain_name,
    departmentName: course.department_name,
    teacherName: teachersOf(call.school, course.id),
    coverImg: cover_img,
  };
};

/**
 * There is a single template, so any other id is refused. When feedback is written, the call
 * serves just as a check.
 */
const system = (id: string) => (id === supervisorTemplate.id ? supervisorTemplate : refuse(404, '督导体系不存在'));

const detail = { supervisorTemplateContentId: text, result: text };
const attachment = { id: anyText, supervisorResultId: anyText, attachmentUrl: text, addTime: text, sort: number };
/**
 * The three lists are only checked to hold records. What their entries need is tested with
 * `holds`, using the two shapes above.
 */
const feedback = {
  id: optional(text),
  siteId: text,
  schoolId: text,
  supervisorSystemId: text,
  supervisorUserId: text,
  comprehensiveScore: optional(anyText),
  supervisorAdvice: optional(anyText),
  images: list(record),
  supervisorResultDetailList: list(record),
  supervisorResultAttachmentList: list(record),
};
/**
 * Looks only at whether the names are present, not at their values. A detail with `result` but no
 * `supervisorTemplateContentId` fails, while extra names do no harm.
 */
const holds = (shape: object, sent: object) => Object.keys(shape).every((name) => name in sent);

const ownFeedback = ({ school, me }: Caller, id: string) => {
  // An unknown id gives 404 and somebody else's feedback 403.
  const found = school.supervisions.find((one) => one.id === id) ?? refuse(404, '督导意见不存在');
  return found.supervisorUserId === me.id ? found : refuse(403, '没有权限');
};

export const supervisionService = service(paths.qmApi, 'qm', {
  /** "0" are the courses on which the supervisor has written nothing yet, "1" the others */
  'POST supervisor/awyVideo/getSupervisorSiteLive': on(
    { current: number, pageSize: number, supervisorStatus: oneOf('0', '1') },
    (call) => {
      needSupervisor(call);
      const { school, me, fields, header } = call;
      const schoolId = header('schoolId') ?? refuse(400, '缺少参数 schoolId');
      // Whether the caller has written about the course; feedback by other supervisors doesn't
      // make it done.
      const isDone = ({ site_id }: Course) =>
        school.supervisions.some((one) => one.siteId === site_id && one.supervisorUserId === me.id);
      // Comparing the two booleans serves both lists. With status '0' the right side is false, so
      // the courses that pass are those where `isDone` is false; with '1' it is the other way
      // round.
      const found = school.courses.filter(
        (course) =>
          course.school_id === schoolId && !course.filed && isDone(course) === (fields.supervisorStatus === '1'),
      );
      // `total` is the count before paging, so the client can tell how many pages there are.
      const records = pageOf(found, fields.current, fields.pageSize).map((course) => siteOf(call, course));
      return { records, total: found.length };
    },
  ),
  /** without a supervisor, what everybody has written */
  'POST supervisor/course/supervisorResult/page': on(
    { pageNum: number, pageSize: number, siteId: text, supervisorUserId: anyText, schoolId: text },
    (call) => {
      const { school, fields } = call;
      const { siteId, supervisorUserId } = fields;
      // Somebody who is no supervisor may still read the feedback if their role in the course
      // satisfies `watchedCourse`.
      if (!isSupervisor(call)) watchedCourse(call);
      // `filter` makes a new array, so the sorting, latest first, leaves the school's own list in
      // its order.
      const found = school.supervisions
        .filter((one) => one.siteId === siteId && [one.supervisorUserId, ''].includes(supervisorUserId))
        .sort((a, b) => b.addtime.localeCompare(a.addtime));
      return { records: pageOf(found, fields.pageNum, fields.pageSize), total: found.length };
    },
  ),
  'POST supervisor/course/supervisorResult': on(feedback, (call) => {
    needSupervisor(call);
    const { school, me, fields } = call;
    // `id` is kept out of `sent`: spread last below, an undefined id would overwrite the new one.
    // `images` is accepted but not stored.
    const { images: _, id, ...sent } = fields;
    // This call and the next are made for their refusals; the results aren't needed.
    courseAt(school, sent.siteId);
    system(sent.supervisorSystemId);
    // Each detail also needs a result that isn't empty, whereas attachments just need all their
    // names.
    const isWhole =
      sent.supervisorResultDetailList.every((one) => holds(detail, one) && one.result) &&
      sent.supervisorResultAttachmentList.every((one) => holds(attachment, one));
    if (sent.supervisorUserId !== me.id || !isWhole) refuse(400, '参数错误');
    const before = id === undefined ? undefined : ownFeedback(call, id);
    // Later spreads win. New feedback gets a fresh id, the present time and the caller's nickname;
    // when it is changed, `before` restores the id, time and name it had, and then the sent values
    // replace the rest.
    const stored = { id: randomUUID(), addtime: daysFromNow(0), supervisorUserName: me.nickname, ...before, ...sent };
    // The old version is dropped and the new one goes to the end; for new feedback nothing is
    // dropped. Attachments that come without an id get one, and all are tied to the id of this
    // feedback.
    school.supervisions = [
      ...school.supervisions.filter((one) => one !== before),
      {
        ...stored,
        supervisorResultAttachmentList: sent.supervisorResultAttachmentList.map((one) => ({
          ...one,
          id: one.id || randomUUID(),
          supervisorResultId: stored.id,
        })),
      } as Supervision,
    ];
  }),
  'GET supervisor/statistics/course/num': on({ schoolId: text, supervisorUserId: text, termCode: text }, (call) => {
    needSupervisor(call);
    const { school, fields } = call;
    const sites = school.courses.filter(
      (course) => course.school_id === fields.schoolId && course.term_code === fields.termCode,
    );
    // Courses are counted below, not feedback: two pieces of feedback on one course raise
    // `supervised` by one.
    const given = school.supervisions.filter((one) => one.supervisorUserId === fields.supervisorUserId);
    return {
      total: sites.length,
      supervised: sites.filter(({ site_id }) => given.some(({ siteId }) => siteId === site_id)).length,
    };
  }),
  'GET base/term/getCurrentTerm': on({ schoolId: text }, () => terms()[0]),
  'POST supervisor/course/supervisorResult/delete/batch': on({}, (call) => {
    // All ids are checked before anything is deleted, so one that is unknown or belongs to
    // somebody else refuses the request and nothing is lost.
    const gone = call.list.map((id) => ownFeedback(call, String(id)));
    call.school.supervisions = call.school.supervisions.filter((one) => !gone.includes(one));
  }),
  /** Only the demo school has set something up. */
  'GET supervisor/course/getSupervisorTemplateSystemBySiteId': on({ siteId: text }, ({ school, fields }) =>
    courseAt(school, fields.siteId).school_id === supervisorTemplate.schoolId ? supervisorTemplate : {},
  ),
  'GET supervisor/templateSystem/': on({ templateSystemId: text }, ({ fields }) => system(fields.templateSystemId)),
});

/** The pictures of a feedback, which only the platform can open. */
export const signedPictures = service(paths.qmApi_common, 'qm', {
  'GET oss/seeSignUrl': open({ url: text }, ({ fields, origin }) =>
    fields.url.startsWith(storeAt(origin)) ? Response.redirect(fields.url) : refuse(404, '文件不存在'),
  ),
});

const HOMEWORK = 2;
const TEST = 4;
/**
 * Names of the resource types that are counted. Types without a name here are left out of the
 * figures.
 */
const categories: Record<number, string> = {
  2: '笔记资源',
  3: '导图资源',
  6: '文档资源',
  7: '作业/测练资源',
  8: '讨论资源',
  9: '视频资源',
  10: '音频资源',
  11: '教学设计',
};

const tasksOf = (school: School, course: string, type: number) => {
  const tasks = school.tasks.filter(({ group_id, task_type }) => group_id === course && task_type === type);
  // Answers from all the tasks together: two tasks with three answers each give `total` 2 and
  // `submitted` 6. `marked` counts those answers whose `marks` is set.
  const done = tasks.flatMap((task) => task.done);
  return { total: tasks.length, submitted: done.length, marked: done.filter(({ marks }) => marks).length };
};
/**
 * Rounds to a tenth of an hour: 90 minutes give 15 and then 1.5, and 100 minutes give 17 and then
 * 1.7.
 */
const hours = (minutes: number) => Math.round(minutes / 6) / 10;

/** People who may look at how a course is built. */
function watchedCourse(call: Call<{ siteId: string }>) {
  const course = courseAt(call.school, call.fields.siteId);
  const role: number = roleIn(call, course.id);
  // Visitors and students are turned away, and every other role may look.
  return role === ROLE.visitor || role === ROLE.student ? refuse(403, '没有权限') : course;
}

/** How courses are built and used. */
export const courseFigures = service(paths.qmApi_datacenter, 'qm', {
  'GET siteUseConstruct/site/generalData': on({ siteId: text }, (call) => {
    const { school } = call;
    const { id } = watchedCourse(call);
    // An outline counts as written if its title contains the word and it has content; a title
    // alone isn't enough.
    const isWritten = (title: string) =>
      school.outlines.some((outline) => outline.group_id === id && outline.title.includes(title) && outline.content);
    const homework = tasksOf(school, id, HOMEWORK);
    const tests = tasksOf(school, id, TEST);
    // Each entry counts as one minute, since the number of entries is what `hours` receives.
    const studied = school.studied.filter(({ group_id }) => group_id === id);
    // The average is taken over the people who have studied, not over the whole course. With 120
    // entries by 4 people, the total is 2 hours and the average 0.5. Without anybody the average
    // is set to 0, which avoids dividing by zero.
    const students = new Set(studied.map(({ user_id }) => user_id)).size;
    return {
      isSetOutline: school.outlines.some((outline) => outline.group_id === id && outline.content),
      isSetTeachingPlan: isWritten('计划'),
      isSetTeacherIntro: isWritten('教师'),
      isSetCheckWay: isWritten('考核'),
      homeworkTotal: homework.total,
      homeworkSubmitTotal: homework.submitted,
      homeworkMarkTotal: homework.marked,
      examTotal: tests.total,
      examSubmitTotal: tests.submitted,
      examMarkTotal: tests.marked,
      forumThemeCount: liveTree(school, { group_id: id }).filter(({ type }) => type === 8).length,
      forumPostCount: 0,
      forumReplayCount: 0,
      forumLikeCount: 0,
      learningDurationTotal: hours(studied.length),
      learningDurationAverageCount: students ? hours(studied.length / students) : 0,
      learningDurationWebTotal: 0,
      learningDurationMobileTotal: hours(studied.length),
    };
  }),
  'GET resource/site/generalData': on({ siteId: text }, (call) => {
    const { id } = watchedCourse(call);
    // One name per resource, repeated as often as the type occurs; the empty array makes `flatMap`
    // skip types without a name. The set below then gives each name one row, in order of first
    // appearance.
    const names = liveTree(call.school, { group_id: id }).flatMap(({ type }) => categories[type] ?? []);
    return [...new Set(names)].map((resourceTypeName) => ({
      resourceTypeName,
      resourceCount: names.filter((name) => name === resourceTypeName).length,
    }));
  }),
});
