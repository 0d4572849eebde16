/*
 * Checks which screen and parameters a document gets, depending on its type, its MIME type and
 * whether it is shared. `opened` puts a mock in place of the navigator, lays the fields of the
 * case over a plain document, calls `goToDocumentDesc` and returns what was pushed. The tables
 * state just the fields that matter, since `toMatchObject` ignores the others.
 */
import { AuthActions } from '#/actions';
import { dispatch } from '#/session/session';
import { startAs, waitForToast } from '../../test/app';
import { mockNavigator } from '../../test/mockNavigator';
import { school } from '../../test/school';
import { goToDocumentDesc } from './openDocument';

const pages = `${school.address}/pages/mobile/`;
/**
 * The root differs from the document's own id `d1`, so the note's path shows that a given root is
 * kept: `asShared` falls back to the id only without one.
 */
const shared = { from_shared: true, root_node_id: 'r1' };

beforeEach(() => startAs('13800000001'));

function opened(node: object) {
  const pushed = mockNavigator();
  goToDocumentDesc({ id: 'd1', name: '第一章', quote_id: 'q1', type: 0, ...node });
  return pushed();
}
const file = (mimetype: string, name = '第一章') => ({ type: 6, name, property: { mimetype } });

test.each<[string, object, object]>([
  [
    "one's own note",
    { type: 2 },
    {
      route: 'courseNoteWeb',
      title: '笔记-第一章',
      path: '#/note?node_id=d1&&group_id=null&&type=document&&mode=edit&&school_code=demo',
    },
  ],
  ["one's own mind map", { type: 3 }, { source_url: `${pages}mindmap/mynote/preview/d1` }],
  ['a film among the files', file('video/mp4'), { route: 'video', title: '视频-第一章' }],
  ['a picture', file('image/png'), { route: 'img' }],
  ['a text', file('application/pdf'), { route: 'officeWeb', item: { mimetype: 'application/pdf' } }],
  ['a sound', { type: 10 }, { route: 'audio', isDocument: true }],
  ['a teaching design', { type: 11 }, { source_url: `${pages}paper_mobile/teach_design/q1` }],
  ['a folder', { type: 1 }, { route: undefined }],
])('opens %s', (_, node, screen) => {
  expect(opened(node)).toMatchObject(screen);
});

test('documents that others share open read-only', () => {
  dispatch(AuthActions.setUser({ id: '1001' }));
  expect(opened({ type: 2, ...shared }).path).toBe(
    `#/note?node_id=d1&&root_node_id=r1&&group_id=null&&type=shared&&mode=preview&&user_id=1001&&school_code=demo`,
  );
  // The path of a shared mind map repeats the document's id and ends with the user's, so `r1`
  // doesn't appear in it.
  expect(opened({ type: 3, ...shared }).source_url).toBe(`${pages}mindmap/share/preview/d1/d1/1001`);
});

test.each([
  [{ type: 6, name: 'a.mp4' }, '移动客户端暂不支持打开此类型文件'],
  [file('application/octet-stream', 'a.psd'), '移动客户端暂不支持打开此类型文件'],
  [{ type: 7 }, '作业/测练暂未开放，请前往web端进行操作！'],
])('%j does not open', async (node, text) => {
  // `a.mp4` has no MIME type here, and the name alone doesn't make it a film.
  expect(opened(node).route).toBeUndefined();
  await waitForToast(text);
});
