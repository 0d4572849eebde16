/*
 * Checks the requests built for publishing a resource at once and for extending its task. The
 * current time is passed in as a fixed moment, so exact end times can be expected. The type of the
 * node decides whether a length means minutes or days.
 */
import { extendTask, newQuickTask, targetClasses } from './quickPublish';

const MINUTE_MS = 60_000;
const DAY_MS = 24 * 60 * MINUTE_MS;
const now = Date.UTC(2026, 4, 1, 8);
const at = (later: number) => new Date(now + later).toISOString();
const node = { id: 'n', group_id: 'math', start_time: '2026-04-01 08:00:00', task_id: 't', task_type: 3 };

test('a question set shows its answers when it ends, and is marked within a week', () => {
  expect(newQuickTask({ ...node, type: 7 }, 120, [], now)).toMatchObject({
    start_time: at(0),
    end_time: at(120 * MINUTE_MS),
    task_type: 3,
    activity_node_id: 'n',
    mark_end_time: at(7 * DAY_MS),
    push_paper: { answer_visible_time: at(120 * MINUTE_MS) },
  });
});

// The same length of 120 that meant minutes for a question set means days here. The task type
// follows from the resource type, not from the node's own task_type of 3.
test.each([
  ['discussion', 8, { task_type: 6, activity_node_id: 'n', discussion_channel_type: 0 }],
  ['film', 9, { task_type: 1, activity_node_ids: ['n'], is_allow_after_submitted: false }],
])('a %s runs for days', (_, type, settings) => {
  expect(newQuickTask({ ...node, type }, 120, [], now)).toMatchObject({ end_time: at(120 * DAY_MS), ...settings });
});

// An empty result stands for the whole course, so it is expected when every class is chosen, in
// whatever order. While the classes are loading, the chosen ones must be kept: filtering them
// against an empty list would address the whole course instead.
test.each([
  ['some of the classes', ['b'], ['a', 'b'], ['b']],
  ['all of them', ['b', 'a'], ['a', 'b'], []],
  ['a deleted class among them', ['b', 'gone'], ['a', 'b'], ['b']],
  ['classes that are still loading', ['b'], [], ['b']],
])('recipients in a live class for %s', (_, class_ids, all, apart) => {
  expect(
    targetClasses(
      class_ids,
      all.map((class_id) => ({ class_id })),
    ),
  ).toEqual(apart);
});

test.each([
  [7, ['b', 'c'], { assign_to_type: 2, assign_to_ids: 'b,c' }],
  [8, ['b'], { assign_to_type: 2, assign_to_ids: 'b', is_class_task: true }],
  [9, [], { assign_to_type: 3, assign_to_ids: 'math' }],
])('a task goes to the classes of the live class: %s %s', (type, class_ids, target) => {
  expect(newQuickTask({ ...node, type }, 5, class_ids, now)).toMatchObject(target);
});

// The start stays as it was and only the end moves: 30 minutes from now for a question set, one
// day for the other resource.
test('extending an ended task counts from now, not from its old end', () => {
  const { start_time } = node;
  expect(extendTask({ ...node, type: 7 }, 30, now)).toMatchObject({
    isQuestions: true,
    data: { start_time, end_time: at(30 * MINUTE_MS), node_task_type: { node_id: 'n', task_type: 3 } },
  });
  expect(extendTask({ ...node, type: 2 }, 1, now)).toMatchObject({
    isQuestions: false,
    data: { start_time, end_time: at(DAY_MS), task_id: 't' },
  });
});
