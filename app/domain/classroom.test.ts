/*
 * Checks what a live class shows on entry and after a reconnect, and how a courseware becomes the
 * playing one. Most cases vary a class in which the film is playing and the teacher's screen isn't
 * shared. What is playing follows from `courseware_status` alone: 1 is playing, 2 has been played.
 */
import { coursewareOnEntry, getCheckInStatus, hasCoursewareChanged, withPlaying } from './classroom';
import type { Courseware, LiveClass } from './records';

const VIDEO = 9;
const QUESTIONS = 7;
const open = (is_sync_resource: boolean, ...played_courseware: Courseware[]): LiveClass => ({
  id: 'class',
  group_id: 'course',
  is_sync_resource,
  played_courseware,
});
const courseware = (node_id: string, courseware_type: number, courseware_status?: number): Courseware => ({
  id: `of-${node_id}`,
  node_id,
  courseware_type,
  courseware_status,
});
const film = courseware('film', VIDEO, 1);
const quiz = courseware('quiz', QUESTIONS, 1);

// The film needs sharing, while the question set is shown without it because students work on it
// themselves. Nothing to show is an empty record, not undefined.
test.each([
  ['a film while the class follows the teacher', open(true, film), film],
  ['no film while it does not', open(false, film), {}],
  ['a question set in any case', open(false, courseware('film', VIDEO, 2), quiz), quiz],
  ['nothing once all has been played', open(true, courseware('film', VIDEO, 2)), {}],
])('on entering a class, students see %s', (_, liveClass, expected) => {
  expect(coursewareOnEntry(liveClass)).toEqual(expected);
});

test('on entering a class, its teacher resumes what is playing', () => {
  expect(coursewareOnEntry(open(false, film), true)).toEqual(film);
});

// Each case is compared with an unshared class that plays the film. A played quiz that joins the
// list changes nothing, since only the playing `node_id`, the class id and sharing count.
test.each([
  ['the same', open(false, film, { ...quiz, courseware_status: 2 }), false],
  ['another courseware', open(false, { ...film, courseware_status: 2 }, quiz), true],
  ['the same to everybody', open(true, film), true],
  ['another class', { ...open(false, film), id: 'next' }, true],
])('after a reconnect the class shows %s', (_, now, isOther) => {
  expect(hasCoursewareChanged(open(false, film), now)).toBe(isOther);
});

test('only one courseware is playing, and none is listed twice', () => {
  // The film is passed without a status. Its `node_id` is already listed, so the listed entry is
  // kept and marked as playing, and the quiz turns to played.
  const again = withPlaying(open(false, film, quiz), courseware('film', VIDEO));
  expect(again.played_courseware?.map(({ id, courseware_status }) => [id, courseware_status])).toEqual([
    ['of-film', 1],
    ['of-quiz', 2],
  ]);
  // The note isn't listed yet, so it is appended as the third entry.
  expect(withPlaying(again, courseware('note', 2)).played_courseware).toHaveLength(3);
});

test('unknown attendance codes are shown as 其他', () => {
  expect([6, 12].map((status) => getCheckInStatus(status).text)).toEqual(['病假', '其他']);
});
