/*
 * Checks the clipboard's word for a node: an image mimetype, direct or inside `property`, counts
 * just for files, so a note stays 'notebook'.
 */
import { getResourceTypeByNode } from './resourceKinds';
import { NodeType } from './tree';

test.each([
  [{ type: NodeType.file, mimetype: 'image/png' }, 'image'],
  [{ type: NodeType.file, property: { mimetype: 'image/png' } }, 'image'],
  [{ type: NodeType.file }, 'other'],
  [{ type: NodeType.note, mimetype: 'image/png' }, 'notebook'],
  [{ type: NodeType.discussion }, 'other'],
])('the clipboard calls %j %s', (node, word) => {
  expect(getResourceTypeByNode(node)).toBe(word);
});
