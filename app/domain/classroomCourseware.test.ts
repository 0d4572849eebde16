/*
 * Checks the button labels, task words, neighbour lookup and viewer choice for classroom
 * courseware. Partial nodes go straight into the functions, and the label test passes its own
 * `now`, so the device's clock plays no part in it.
 */
import { adjacentCourseware, getSimpleTaskTypeName, getTaskStatusName, previewKindOf } from './classroomCourseware';
import type { ResourceNode } from './records';

test.each([
  [undefined, '立即发布'],
  [{ published: 0, end_time: '2026-03-01 11:59:59' }, '立即发布'],
  [{ published: 1 }, '修改任务'],
  [{ published: 1, end_time: '2026-03-01 12:00:00' }, '修改任务'],
  [{ published: 1, end_time: '2026-03-01 11:59:59' }, '延长任务'],
])('the task button for %j says %s', (node, word) => {
  // An end time equal to `now` isn't before it, so 12:00:00 keeps 修改任务 and one second earlier
  // gives 延长任务.
  expect(getTaskStatusName(node, Date.parse('2026-03-01T12:00:00'))).toBe(word);
});

test.each([
  [{ published: 1, task_type: 1 }, '任务'],
  [{ published: 1, task_type: 6 }, '讨论'],
  [{ published: 1, task_type: 3, type: 7 }, '答题'],
  [{ type: 8 }, '讨论'],
  [{ type: 7 }, '课堂练习'],
  [{ type: 9 }, '观看任务'],
])('the task on %j is called %s', (node, word) => {
  expect(getSimpleTaskTypeName(node)).toBe(word);
});

describe('the next or previous courseware', () => {
  const node = (id: string, type: number) => ({ id, type }) as ResourceNode;
  const [note, film] = [node('note', 2), node('film', 9)];
  // The folder lies between the two so that the step from `note` reaches `film` only if folders
  // are dropped before the place is looked up.
  const rows = [note, node('folder', 1), film];
  test.each([
    ['note', 1, { node: film }],
    ['film', -1, { node: note }],
    ['note', -1, { remind: '当前是第一个活动' }],
    ['film', 1, { remind: '当前是最后一个活动' }],
    ['elsewhere', 1, { remind: '请在所选课件目录下选择一个课件' }],
    [undefined, 1, { remind: '请先选择一个课堂课件' }],
  ] as const)('from %s (%i)', (playing, direction, expected) => {
    expect(adjacentCourseware(rows, playing, direction)).toEqual(expected);
  });
});

// The name or MIME type counts only for type 6; type 7 shows questions even when its name ends in
// .mp4.
test.each([
  [{ courseware_type: 6, courseware_name: '导数.mp4' }, 'video'],
  [{ courseware_type: 6, courseware_name: '无名', mimetype: 'audio/mpeg' }, 'audio'],
  [{ courseware_type: 6, courseware_name: '板书.png' }, 'image'],
  [{ courseware_type: 6, courseware_name: '讲义.pptx' }, 'office'],
  [{ courseware_type: 6, courseware_name: '数据.dat' }, undefined],
  [{ courseware_type: 7, courseware_name: '测验.mp4' }, 'questions'],
  [{ courseware_type: 1 }, undefined],
  [{}, undefined],
])('shows %j as %s', (courseware, kind) => {
  expect(previewKindOf(courseware)).toBe(kind);
});
