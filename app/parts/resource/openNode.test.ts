/*
 * Checks which server answers keep a resource from opening. The opened helper signs in, calls
 * openNode and returns the route that was pushed, so undefined means that no screen opened. Tests
 * arrange a bad answer from the test school first, since openNode asks the server before it
 * navigates. An explicit refusal blocks the viewer, while lost or unclear answers don't.
 */
import { startAs } from '../../../test/app';
import { mockNavigator } from '../../../test/mockNavigator';
import { school } from '../../../test/school';
import { openNode } from './openNode';

const TEACHER = 4;

/** Opens a resource of the demo course, and returns the route of the screen that opens, if any. */
async function opened(node: { id: string; type: number; name: string }, isSub = false) {
  await startAs('13800000001');
  const pushed = mockNavigator();
  const refresh = jest.fn();
  await openNode({ group_id: 'math', quote_id: `quote-${node.id}`, ...node }, { role: TEACHER, isSub, refresh });
  // Either a screen opens or the list reloads: with a route refresh must not run, without one it
  // must run exactly once.
  expect(refresh).toHaveBeenCalledTimes(pushed().route ? 0 : 1);
  return pushed().route;
}

const map = { id: 'math-map', type: 3, name: '知识结构' };
const plan = { id: 'math-plan', type: 6, name: '教学进度.pdf' };
/** None of these responses is a refusal. */
const noRefusals = [
  { drop: true },
  { status: 404, body: { status: 404, error: 'Not Found' } },
  { status: 404, body: { code: 404, message: 'Not Found' } },
  { status: 500, body: {} },
  { status: 200, body: {} },
  { body: { success: false } },
];
test.each([
  ['a mind map', map, false, 'resource/queryResource', 'mindMapWeb'],
  ['a mind map of a sub-group', map, true, 'subgroup/resource/queryResource', 'mindMapWeb'],
  ['a document', plan, false, 'cloud/file_url', 'officeWeb'],
  ['a document of a sub-group', plan, true, 'cloud/file_url', 'officeWeb'],
])('%s does not open only if the server refuses it', async (_, node, isSub, path, route) => {
  await school.fail(path, { body: { success: false, code: 50015 } });
  expect(await opened(node, isSub)).toBeUndefined();
  // A prepared failure is used up by one request, so each round sets its own before opening again.
  for (const trouble of noRefusals) {
    await school.fail(path, trouble);
    expect(await opened(node, isSub)).toBe(route);
  }
});

test('a teaching design opens at once', async () => {
  expect(await opened({ id: 'math-design', type: 11, name: '极限的教学设计' })).toBe('teachDesignWeb');
  // The access check returns a teaching design before it sends anything.
  expect(await school.requests('queryResource')).toEqual([]);
});

test('without its type, a task opens only if the server responds', async () => {
  await school.fail('resource/queryResource', { drop: true });
  // Type 0 is falsy, so the dropped answer leaves nothing to choose a viewer by. The second call
  // is answered, and takes the type from that answer.
  expect(await opened({ ...map, type: 0 })).toBeUndefined();
  expect(await opened({ ...map, type: 0 })).toBe('mindMapWeb');
});
