/*
 * Tests who can read, list and copy course resources, by sending requests to a school opened anew
 * in each test. Where a special state is needed, the test changes the school's records directly
 * before it asks. A refusal comes back as its message, such as 'no permission', so it can be
 * compared like any other answer. Within a test the order matters, as later expectations build on
 * earlier requests.
 */
import { openSchool } from '../openSchool';
import { requestsTo } from '../testRequests';
import { classroomService } from './classroom';
import { sharedDocumentService } from './documentsShared';
import { resourceService } from './resources';
import { copyService } from './resourcesCopied';
import { taskService } from './tasks';

const [TEACHER, MING, HONG] = ['1001', '1004', '1005'] as const;
const request = requestsTo([classroomService, copyService, resourceService, sharedDocumentService, taskService]);

test('a hidden resource can be read, but not copied, while a live class plays it', () => {
  const school = openSchool();
  const ask = (who: string, path: string, fields: object) =>
    request(school, who, path, { group_id: 'math', ...fields });
  const hidden = ['math-film', 'math-note'];
  // With `public` at 1 and `published` at 0, `seenBy` has no reason left to show these to a
  // student, except that a class plays them.
  for (const node of school.resources) if (hidden.includes(node.id)) Object.assign(node, { public: 1, published: 0 });
  // Tasks and running classes are cleared so that only the class opened below can make a
  // difference.
  school.tasks = [];
  school.liveClasses = [];
  const hong = school.members.find(({ user_id, group_id }) => user_id === HONG && group_id === 'math');
  // Puts HONG outside math-1, the only class taking part below, to show that playing opens a
  // resource to those classes and not to the whole course.
  Object.assign(hong ?? {}, { class_id: 'math-2' });
  // A function, so that the same reads can be repeated at each stage of the class.
  const read = (who: string) => hidden.map((node_id) => ask(who, 'GET resource/queryResource', { node_id }));
  const refused = hidden.map(() => 'no permission');

  const about = { group_name: '高等数学', parent_id: 'math-root', is_sync_resource: true, class_ids: ['math-1'] };
  const { id: course_id } = ask(TEACHER, 'POST course/openCourse', about) as { id: string };
  // Opening the class isn't enough; the resources have to be played first.
  expect(read(MING)).toEqual(refused);
  for (const node_id of hidden) ask(TEACHER, 'POST course/playCourseware', { course_id, node_id });
  expect(read(MING)).toMatchObject(hidden.map((id) => ({ id })));
  expect(read(HONG)).toEqual(refused);
  // Being played makes a resource readable by its id, but it still doesn't turn up in the tree.
  const listed = ask(MING, 'GET resource/queryCourseResources', {}) as { id: string }[];
  expect(listed.filter(({ id }) => hidden.includes(id))).toEqual([]);
  const copy = { from: { origin_type: 2, group_resource_id: 'math-note' }, to: { parent_id: '1' } };
  // Reading ends with the class, whereas a copy would last, so copying is refused even while
  // reading works.
  expect(ask(MING, 'POST resource/ta_node/copy', copy)).toBe('no permission');
  // Nothing about the resources changes here; the end of the class alone takes the access away.
  ask(TEACHER, 'POST course/closeCourse', { course_id });
  expect(read(MING)).toEqual(refused);
});

test('after the end of a course, its students can open resources only if its teachers allow it', () => {
  const school = openSchool();
  const math = school.courses.find(({ id }) => id === 'math');
  const setting = school.courseSettings.find(({ group_id }) => group_id === 'math');
  const film = { group_id: 'math', node_id: 'math-film' };
  const read = (who: string) => request(school, who, 'GET resource/queryResource', film);
  const mayScan = () => request(school, MING, 'GET resource/qrcode/permission', film);
  school.liveClasses = [];
  // Without 1 in this list students are kept out, but only once the course is over, so the read
  // below still works.
  Object.assign(setting ?? {}, { can_watch_module: [2] });
  expect(read(MING)).toMatchObject({ id: 'math-film' });
  Object.assign(math ?? {}, { end_time: '2020-01-01 00:00:00' });
  expect(read(MING)).toBe('no permission');
  // The QR check follows the same rule but answers with a flag where reading refuses.
  expect(mayScan()).toMatchObject({ is_can_access: false });
  expect(read(TEACHER)).toMatchObject({ id: 'math-film' });
  // Only this setting differs from the refused read above; the course is still over.
  Object.assign(setting ?? {}, { can_watch_module: [1] });
  expect(read(MING)).toMatchObject({ id: 'math-film' });
  expect(mayScan()).toMatchObject({ is_can_access: true });
});

test('copies of a folder leave out what was deleted in it', () => {
  const school = openSchool();
  const ask = (path: string, fields: object) => request(school, TEACHER, path, fields);
  const open = school.documents.find(({ id }) => id === 'doc-reading');
  Object.assign(open ?? {}, { is_copyable: true });
  ask('POST ta_node/copyNode', { node_id: 'doc-reading', parent_id: `disk-${TEACHER}` });
  const [note, folder] = ['math-note', 'math-tasks'].map((id) => school.resources.find((node) => node.id === id));
  // Moves the note into the folder copied next and marks it as deleted, so a copy that went by
  // `parent_id` alone would bring it along.
  Object.assign(note ?? {}, { parent_id: folder?.id, del: 2 });
  const from = { origin_type: 2, group_resource_id: folder?.id };
  ask('POST resource/ta_node/copy', { from, to: { parent_id: `disk-${TEACHER}` } });
  // Both copies go to the teacher's disk, so one list of names covers them. The teacher may have
  // other documents too, which is why the expected names only have to be contained in it.
  const names = school.documents.filter(({ creator }) => creator === TEACHER).map(({ name }) => name);
  expect(names).toEqual(expect.arrayContaining(['数学史.pdf', '第一章', '期中测验']));
  expect(names).not.toContain('草稿');
  expect(names).not.toContain(note?.name);
});

test('a copied question set starts with the same questions, and changing them leaves the original as it is', () => {
  const school = openSchool();
  const group_id = 'math';
  const ask = (path: string, fields: object) => request(school, TEACHER, path, fields);
  const questionsOf = (paper_id: string) =>
    (ask('GET survey/queryPaper', { paper_id }) as { questions: object[] }).questions;
  const from = { origin_type: 2, group_resource_id: 'math-homework' };
  const to = { group_id, parent_id: 'math-root' };
  const copy = ask('POST resource/group/copy', { from, to }) as { quote_id: string };
  const before = questionsOf('quote-math-homework');
  // Makes sure there is something to compare: two empty lists would be equal as well, and the last
  // check would then prove nothing.
  expect(before).toHaveLength(2);
  expect(questionsOf(copy.quote_id)).toEqual(before);
  // Empties the copy's paper. If both papers shared their questions, the original would lose its
  // two as well.
  ask('POST survey/updatePaper', { group_id, paper_id: copy.quote_id, questions: [] });
  expect(questionsOf('quote-math-homework')).toEqual(before);
});
