/*
 * Keeps the live classes of courses: opening and closing them, who is present, and which resources
 * they play. Here group_id names the course and course_id the live class. A class is open as long
 * as it has no end_time, and openClassOf is where the others look for it; runningClass and
 * taughtClass add the refusals. Classes and what belongs to them are changed in place in the
 * school's records, and the rest of the course learns of most changes through events. Check-ins
 * use the same lookups, so they stop working when the class ends.
 */
import { randomUUID } from 'node:crypto';
import { classOf, memberOf } from '../course';
import { EVENT } from '../eventCodes';
import { sendEvent } from '../events';
import { paths } from '../prefixes';
import type { Courseware, LiveClass } from '../records/classroom';
import type { ResourceNode } from '../records/resources';
import { instant } from '../records/tasks';
import { refuse } from '../refusal';
import { needReader, needTeacher, ROLE, roleIn } from '../rights';
import type { School } from '../school';
import { type Caller, on, service } from '../service';
import { flag, json, list, number, oneOf, optional, text } from '../shapes';
import { folderIn, liveTree, nodeIn } from '../trees';

/**
 * For courseware_status; ENDED below is for the status of activities, a different field.
 */
const PLAYING = 1;
const PLAYED = 2;
/** of what students do in a class */
const ENDED = 2;
/**
 * Typed as plain numbers so that includes accepts whatever role the caller has.
 */
const OBSERVERS: number[] = [ROLE.supervisor, ROLE.visitor, ROLE.reviewer];

/**
 * A course has at most one open class, because opening hands back the running one, so the first
 * match is enough.
 */
export const openClassOf = ({ liveClasses }: School, group_id: string) =>
  liveClasses.find((liveClass) => liveClass.group_id === group_id && !liveClass.end_time);
type InClass = { group_id: string; course_id: string };
/**
 * Looks for the open class of the course and compares its id with the one asked for. A class that
 * has ended, one of another course and a course without an open class all get the same refusal.
 */
export const runningClass = (school: School, { group_id, course_id }: InClass) => {
  const open = openClassOf(school, group_id);
  return open?.id === course_id ? open : refuse(300403, 'course is closed');
};
/** The class, for those who teach the course. */
export function taughtClass(caller: Caller, place: InClass) {
  // The right to teach is checked first, so others learn nothing about whether the class is
  // running.
  needTeacher(caller, place.group_id);
  return runningClass(caller.school, place);
}
/** With a class ends what its students do in it. */
function endClass(call: Caller, liveClass: LiveClass) {
  const { school } = call;
  const { id: course_id, group_id } = liveClass;
  // Pairs the lists with the event that tells of their end. A new kind of activity that should
  // stop with the class belongs here, given a course_id and a status in which 2 means ended.
  const kinds: [{ course_id: string; status: number }[], number][] = [
    [school.registers, EVENT.checkInClosed],
    [school.rushes, EVENT.rushClosed],
    [school.rushTasks, EVENT.rushTaskClosed],
    [school.raiseHands, EVENT.handsClosed],
  ];
  for (const [activities, event] of kinds) {
    // Collected before the statuses change, because the length afterwards decides about the event.
    const running = activities.filter((activity) => activity.course_id === course_id && activity.status !== ENDED);
    for (const activity of running) activity.status = ENDED;
    // One event for each kind, however many were running, and none if there were none.
    if (running.length) sendEvent(call, group_id, event, { course_id });
  }
  // There is no record of picks in the list above, so this event is sent every time.
  sendEvent(call, group_id, EVENT.pickClosed, { course_id });
  // From here on openClassOf no longer finds the class, and requests that go through runningClass
  // are refused.
  liveClass.end_time = instant();
  sendEvent(call, group_id, EVENT.classEnded, { course_id });
}
/** For somebody who leaves the course: the app lets nobody else end their class. */
export function endClassOf(caller: Caller, { group_id, user_id }: { group_id: string; user_id: string }) {
  // Does nothing if no class is open or somebody else opened it, so callers needn't check
  // beforehand.
  const open = openClassOf(caller.school, group_id);
  if (open?.creator === user_id) endClass(caller, open);
}
/** A resource of the course that can be used in its class. */
const teachable = (school: School, { group_id, node_id }: { group_id: string; node_id: string }) =>
  nodeIn(liveTree(school, { group_id }), node_id);

/**
 * Shapes a resource as courseware: the id is derived from the node, so node n1 gives
 * courseware-n1, the same id it gets when it is played. That way both can be recognised as one
 * thing.
 */
const coursewareOf = ({ id: node_id, parent_id, quote_id, name, type, mimetype, finish_teaching }: ResourceNode) => {
  const about = { resource_id: quote_id, courseware_name: name, courseware_type: type, mimetype, finish_teaching };
  return { id: `courseware-${node_id}`, node_id, parent_id, ...about };
};
/** A class with the resources of the folder that it teaches from. */
function classFor(school: School, { present: _, ...liveClass }: LiveClass) {
  // Leaves out who is present, and takes just what lies directly in the folder, not in folders
  // below it. The list is made anew for each answer, so changes to the folder show up in the next
  // one.
  const taught = liveTree(school, { group_id: liveClass.group_id });
  const coursewares = taught.filter(({ parent_id }) => parent_id === liveClass.parent_id).map(coursewareOf);
  return { ...liveClass, coursewares };
}

/** Of the students only those whose teaching class takes part. */
function isInvited({ school, me }: Caller, { group_id, class_ids }: LiveClass) {
  // This looks at students alone: without a membership there is no role, and the answer is true.
  // Where membership matters it has to be checked first, as needPlace does.
  const member = memberOf(school, group_id, me.authorId);
  return member?.role !== ROLE.student || class_ids.includes(member.class_id ?? '');
}
/** Students must be in one of the classes that take part, and everybody in the course. */
function needPlace(caller: Caller, liveClass: LiveClass) {
  // Comes first because isInvited doesn't turn away people from outside the course.
  if (!memberOf(caller.school, liveClass.group_id, caller.me.authorId)) refuse(3003247, 'not in the course');
  if (!isInvited(caller, liveClass)) refuse(3003245, 'not in the class');
}
/** The resources that running classes play, or have played, to the caller. */
export const playedTo = (caller: Caller) =>
  caller.school.liveClasses
    .filter((liveClass) => !liveClass.end_time && isInvited(caller, liveClass))
    .flatMap(({ played_courseware }) => played_courseware.map(({ node_id }) => node_id));

export const inClass = { group_id: text, course_id: text };

/** Live classes, and what students do in them. */
export const classroomService = service(paths.baseApi_inner, 'ov', {
  'POST course/openCourse': on(
    { group_id: text, group_name: text, parent_id: text, is_sync_resource: flag, class_ids: list(text) },
    (call) => {
      const { school, me, fields } = call;
      needTeacher(call, fields.group_id);
      const running = openClassOf(school, fields.group_id);
      // Opening twice gives back the running class unchanged, even if the request names another
      // folder or other classes.
      if (running) return classFor(school, running);
      folderIn(liveTree(school, { group_id: fields.group_id }), fields.parent_id);
      // An empty list passes, and then no student is invited, while teachers can still join.
      if (!fields.class_ids.every((id) => classOf(school, fields.group_id, id))) refuse(3003196, 'class is not exist');
      // Whoever opens the class counts as present from the start, and as creator is the one whose
      // leaving ends it.
      const begun = { creator: me.authorId, start_time: instant(), played_courseware: [], present: [me.authorId] };
      const opened = { id: randomUUID(), ...fields, ...begun };
      school.liveClasses.push(opened);
      sendEvent(call, fields.group_id, EVENT.classBegun, { course_id: opened.id });
      return classFor(school, opened);
    },
  ),
  'GET course/getOpenCourse': on({ group_id: text, is_in_course: oneOf(1, 2) }, (call) => {
    needReader(call, call.fields.group_id);
    const open = openClassOf(call.school, call.fields.group_id);
    // Without an open class the answer is undefined and not a refusal, since this is how one finds
    // out.
    return open && classFor(call.school, open);
  }),
  'POST course/closeCourse': on(inClass, (call) => endClass(call, taughtClass(call, call.fields))),
  'POST course/joinCourse': on({ ...inClass, is_observers: flag }, (call) => {
    const joined = runningClass(call.school, call.fields);
    // Watching takes both the flag and a fitting role. Sent by anybody else, the flag has no
    // effect and the usual checks apply.
    const watches = call.fields.is_observers && OBSERVERS.includes(roleIn(call, joined.group_id));
    if (!watches) needPlace(call, joined);
    // Joining again, for instance after a lost connection, doesn't add the person a second time.
    if (!joined.present.includes(call.me.authorId)) joined.present.push(call.me.authorId);
  }),
  'POST course/leaveCourse': on({ course_id: text }, ({ school, me, fields }) => {
    // The request names no course, so the class is found by its id alone, as long as it hasn't
    // ended.
    const left = school.liveClasses.find(({ id, end_time }) => id === fields.course_id && !end_time);
    if (!left) return refuse(300403, 'course is closed');
    // Leaving without having joined changes nothing and isn't refused.
    left.present = left.present.filter((id) => id !== me.authorId);
  }),

  'POST course/switch_course_sync': on({ ...inClass, is_sync_resource: flag }, (call) => {
    const { course_id, is_sync_resource } = call.fields;
    // The assignment changes the stored class itself, so later answers carry the new setting.
    const changed = Object.assign(taughtClass(call, call.fields), { is_sync_resource });
    sendEvent(call, changed.group_id, EVENT.syncSwitched, { course_id, is_sync_resource });
    return { is_sync_resource };
  }),
  'POST course/switchFolder': on({ ...inClass, parent_id: text }, (call) => {
    const { group_id, course_id, parent_id } = call.fields;
    const changed = taughtClass(call, call.fields);
    // Just the folder changes. What has been played stays in played_courseware, and classFor lists
    // the resources of the new folder.
    changed.parent_id = folderIn(liveTree(call.school, { group_id }), parent_id).id;
    sendEvent(call, changed.group_id, EVENT.folderSwitched, { course_id });
    return classFor(call.school, changed);
  }),
  'POST course/playCourseware': on(
    {
      ...inClass,
      courseware_name: text,
      courseware_type: number,
      resource_id: text,
      node_id: text,
      mimetype: optional(text),
    },
    (call) => {
      const { school, fields } = call;
      const { played_courseware: all, group_id } = taughtClass(call, fields);
      // Looked up before the loop below, so that a lookup that fails leaves the statuses as they
      // were.
      const node = teachable(school, fields);
      // Whatever was playing becomes played, which leaves a single courseware with the status
      // PLAYING.
      for (const courseware of all) courseware.courseware_status = PLAYED;
      const { parent_id, finish_teaching } = node;
      const before = all.find(({ node_id }) => node_id === fields.node_id);
      // The position is the number of entries before this one is added: 0 for the first, 2 for the
      // third.
      const fresh = { ...fields, id: `courseware-${node.id}`, parent_id, finish_teaching, sort_position: all.length };
      // A resource that is played again keeps its entry and its position, and just goes back to
      // PLAYING; the fresh entry is then dropped.
      const playing: Courseware = Object.assign(before ?? fresh, { courseware_status: PLAYING });
      if (!before) all.push(playing);
      sendEvent(call, group_id, EVENT.coursewarePlayed, playing);
      return playing;
    },
  ),
  'POST course/updateCourseware': on({ ...inClass, node_id: text, content: json }, (call) => {
    const { school, fields } = call;
    const open = taughtClass(call, fields);
    // The content is free JSON that the shape of the request doesn't check further, so this field
    // is read here. Compare with undefined, because 0 is a proper value.
    const finish_teaching = oneOf(0, 1).read(fields.content.finish_teaching, false);
    if (finish_teaching === undefined) return refuse(400, 'missing or wrong: finish_teaching');
    const node = Object.assign(teachable(school, fields), { finish_teaching });
    const played = open.played_courseware.find(({ node_id }) => node_id === node.id);
    // An entry of a played resource has its own copy of finish_teaching, made when it was first
    // played, so it must be updated next to the node. Otherwise the courseware is made from the
    // node, which already has the new value.
    return played ? Object.assign(played, { finish_teaching }) : coursewareOf(node);
  }),
});
