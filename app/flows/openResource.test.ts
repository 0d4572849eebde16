/*
 * Checks which screen a course resource opens in, and how the role, the sub-group and the MOOC
 * flag change its parameters. `opened` puts a mock in place of the navigator, lays the fields of
 * the case over a plain resource, passes it to `goToGroupFileDesc` and returns what was pushed.
 * Files have no MIME type here, so their names decide.
 */
import { startFlows, waitForToast } from '../../test/app';
import { mockNavigator } from '../../test/mockNavigator';
import { school } from '../../test/school';
import { goToGroupFileDesc } from './openResource';

const STUDENT = 1;
const TEACHER = 4;
const SUPERVISOR = 5;
const pages = `${school.address}/pages/mobile/`;

/** Opens a resource and returns the new screen with its parameters. */
function opened(node: object, role: number, options?: { isSub?: boolean; isMooc?: boolean }) {
  const pushed = mockNavigator();
  goToGroupFileDesc({ id: 'n1', group_id: 'math', name: '第一章', quote_id: 'q1', type: 0, ...node }, role, options);
  return pushed();
}

beforeEach(startFlows);

/**
 * `showFinish` needs a student, a published resource and a task of the watching type. With these
 * fields the student's video therefore has `needFinish: true` and the teacher's has false; the
 * picture lacks them and gets `showFinish: false`.
 */
const task = { published: 1, task_type: 1 };
// A student may edit a sub-group's note unless it was shared into it, and a supervisor just sees a
// preview. For discussions the MOOC flag is checked first, so that address leaves out the
// sub-group `s1`, which the ordinary one ends with.
test.each([
  ['a video that a student has to watch', [{ type: 9, ...task }, STUDENT], { route: 'video', needFinish: true }],
  ['the same video for a teacher', [{ type: 9, ...task }, TEACHER], { route: 'video', needFinish: false }],
  [
    'a video among the files',
    [{ type: 6, name: 'a.mp4' }, STUDENT, { isSub: true }],
    { route: 'video', title: '视频-a.mp4', isSub: true, loginRole: STUDENT },
  ],
  ['a picture', [{ type: 6, name: 'a.png' }, STUDENT], { route: 'img', title: '图片-a.png', showFinish: false }],
  ['slides', [{ type: 6, name: '课件.pptx', ...task }, STUDENT], { route: 'officeWeb', showFinish: true }],
  ['questions', [{ type: 7 }, STUDENT, { isMooc: true }], { route: 'courseQAWeb', role: STUDENT, isMooc: true }],
  [
    "a sub-group's own note",
    [{ type: 2 }, STUDENT, { isSub: true }],
    { path: '#/note?node_id=n1&&group_id=math&&type=subgroup&&mode=edit&&school_code=demo' },
  ],
  [
    'a note that was shared into it',
    [{ type: 2, from_share: true }, STUDENT, { isSub: true }],
    { path: '#/note?node_id=n1&&group_id=math&&type=subgroup&&mode=preview&&school_code=demo' },
  ],
  [
    "a sub-group's own note for a supervisor",
    [{ type: 2 }, SUPERVISOR, { isSub: true }],
    { path: '#/note?node_id=n1&&group_id=math&&type=subgroup&&mode=preview&&school_code=demo' },
  ],
  [
    'a mind map of a sub-group',
    [{ type: 3 }, STUDENT, { isSub: true }],
    { source_url: `${pages}mindmap/subgroup/preview/n1` },
  ],
  [
    'a discussion of a sub-group',
    [{ type: 8, subgroup_id: 's1' }, STUDENT, { isSub: true }],
    { source_url: `${pages}paper_mobile/discuss/math/n1/q1/s1?role=1` },
  ],
  [
    'a discussion of a sub-group of a MOOC',
    [{ type: 8, subgroup_id: 's1' }, TEACHER, { isSub: true, isMooc: true }],
    { source_url: `${pages}paper_mobile/mooc/discuss/math/n1/q1?role=4` },
  ],
  ['a teaching design', [{ type: 11 }, TEACHER], { source_url: `${pages}paper_mobile/teach_design/q1` }],
  ['a folder', [{ type: 1 }, TEACHER], { route: undefined }],
] as [string, Parameters<typeof opened>, object][])('opens %s', (_, resource, screen) => {
  const found = opened(...resource);
  expect(found).toMatchObject(screen);
  // Searches all parameters at once, because addresses occur in several of them, such as `path`
  // and `source_url`.
  expect(JSON.stringify(found)).not.toContain('token');
});

test('shows a toast for files that no screen can show', async () => {
  // Without a viewer a file gets a toast, whereas a folder is ignored silently.
  expect(opened({ type: 6, name: 'a.psd' }, TEACHER).route).toBeUndefined();
  await waitForToast('移动客户端暂不支持打开此类型文件');
});
