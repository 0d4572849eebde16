/*
 * Runs the home reducer on small states and checks what each action leaves. The first table
 * compares the complete resulting state, the second expects the very same object back, and the
 * last test separates the data of a course from that of the user. States are built from the
 * initial one plus the few fields that a case names.
 */
import { HomeActions as Home } from '#/actions';
import { type HomeState, home } from './home';

/**
 * An undefined state makes the reducer start from its own initial state, so the tests needn't
 * repeat its fields.
 */
const initial = home(undefined, { type: 'start' });
const node = (id: string, parent_id: string) => ({ id, parent_id, type: 1 });
/**
 * The feed groups notices by day: one created at 2026-09-02 08:00:00 belongs under the key
 * 2026-09-02.
 */
const notice = (createdAt: string) => ({ createdAt });
const entries = (...ids: string[]) => ids.map((id) => ({ id }));

/**
 * The values are unknown so that a case can give entries with just the properties it needs. The
 * names are still checked against HomeState.
 */
type Fields = { [Name in keyof HomeState]?: unknown };
const change = (before: Fields, action: { type: string }) => home({ ...initial, ...before } as HomeState, action);

/**
 * The name tells this entry from the bare one that entries('b') makes, so a replacement can't be
 * mistaken for the old entry.
 */
const b = { id: 'b', name: 'new' };
// A row holds its title, the fields before, the action and the fields after. Page 2 with b and c,
// added to a list of a and b, gives a, b, c, while page 1 replaces the list. In the feed, a notice
// of 2026-09-02 joins the last group if that has the same day, and one of 2026-09-01 starts a new
// group. Deleting folder x also removes y and a, since the parent of a is y and the parent of y is
// x.
test.each<[string, Fields, { type: string }, Fields]>([
  [
    'a list is loaded',
    { documents: entries('a') },
    Home.setDocuments({ method: 'get', data: [b] as never }),
    { documents: [b] },
  ],
  [
    'an entry comes last',
    { documents: entries('a') },
    Home.setDocuments({ method: 'add', data: b as never }),
    { documents: [{ id: 'a' }, b] },
  ],
  [
    'an entry is replaced in its place',
    { documents: entries('a', 'b', 'c') },
    Home.setDocuments({ id: 'b', method: 'put', data: b as never }),
    { documents: [{ id: 'a' }, b, { id: 'c' }] },
  ],
  [
    'an entry is removed',
    { documents: entries('a', 'b') },
    Home.setDocuments({ id: 'a', method: 'delete' }),
    { documents: entries('b') },
  ],

  [
    'a new class comes first',
    { courseClassList: [{ class_id: 'a' }] },
    Home.setClassList({ method: 'add', data: { class_id: 'b', class_name: 'B' } }),
    { courseClassList: [{ class_id: 'b', class_name: 'B' }, { class_id: 'a' }] },
  ],
  [
    'a renamed class keeps the rest',
    { courseClassList: [{ class_id: 'a', member_count: 3 }] },
    Home.setClassList({ id: 'a', method: 'put', data: { class_id: 'a', class_name: 'A' } }),
    { courseClassList: [{ class_id: 'a', class_name: 'A', member_count: 3 }] },
  ],
  [
    'a tag takes its new name',
    { documentTags: [{ id: 'a', type: 'sys' }] },
    Home.setDocumentTags({ id: 'a', method: 'put', data: 'A' }),
    { documentTags: [{ id: 'a', type: 'sys', name: 'A' }] },
  ],
  [
    'a selected hand comes first, even when it is selected twice',
    { selectedHandUsers: [{ student_raise_hand_id: 'a' }] },
    Home.setSelectedHandUsers({ method: 'add', data: { student_raise_hand_id: 'a' } as never }),
    { selectedHandUsers: [{ student_raise_hand_id: 'a' }, { student_raise_hand_id: 'a' }] },
  ],

  [
    'a folder is removed with everything below it',
    { courseResources: [node('x', 'root'), node('y', 'x'), node('a', 'y'), node('b', 'root')] },
    Home.setGroupResources({ id: 'x', method: 'delete' }),
    { courseResources: [node('b', 'root')] },
  ],

  [
    'members are stored by class',
    { courseClassMembers: [{ id: 'x', data: [1] }] },
    Home.setClassMemberList({ id: 'y', data: [] }),
    {
      courseClassMembers: [
        { id: 'x', data: [1] },
        { id: 'y', data: [] },
      ],
    },
  ],
  [
    'the members of a class are replaced in their place',
    { courseClassMembers: [{ id: 'x', data: [1] }, { id: 'y' }] },
    Home.setClassMemberList({ id: 'x', data: [] }),
    { courseClassMembers: [{ id: 'x', data: [] }, { id: 'y' }] },
  ],

  [
    'a later page is appended',
    { courseVisitList: entries('a') },
    Home.setTeamVisitList({ page: 2, data: [b] as never }),
    { courseVisitList: [{ id: 'a' }, b] },
  ],
  [
    'an entry that a new one has moved to the next page is not duplicated',
    { courseVisitList: entries('a', 'b') },
    Home.setTeamVisitList({ page: 2, data: entries('b', 'c') as never }),
    { courseVisitList: entries('a', 'b', 'c') },
  ],
  [
    'nor is one in the feed',
    { courseNotices: [{ key: '2026-09-02', data: [notice('2026-09-02 08:00:00')] }] },
    Home.setCourseNotices({ page: 2, data: [notice('2026-09-02 08:00:00'), notice('2026-09-02 07:00:00')] as never }),
    { courseNotices: [{ key: '2026-09-02', data: [notice('2026-09-02 08:00:00'), notice('2026-09-02 07:00:00')] }] },
  ],
  [
    'the first page replaces the list',
    { courseVisitList: entries('a') },
    Home.setTeamVisitList({ page: 1, data: [b] as never }),
    { courseVisitList: [b] },
  ],
  [
    'the next page of the feed extends its last day',
    { courseNotices: [{ key: '2026-09-02', data: [notice('2026-09-02 08:00:00')] }] },
    Home.setCourseNotices({ page: 2, data: [notice('2026-09-02 07:00:00'), notice('2026-09-01 23:59:59')] as never }),
    {
      courseNotices: [
        { key: '2026-09-02', data: [notice('2026-09-02 08:00:00'), notice('2026-09-02 07:00:00')] },
        { key: '2026-09-01', data: [notice('2026-09-01 23:59:59')] },
      ],
    },
  ],
  [
    'a finished task keeps its other fields',
    { subgroupTasks: [{ id: 'a', name: 'A' }, { id: 'b' }] },
    Home.updateOneTask({ id: 'a', isSub: true, data: { finish: 2 } }),
    { subgroupTasks: [{ id: 'a', name: 'A', finish: 2 }, { id: 'b' }] },
  ],
  [
    'a dialog opens',
    {},
    Home.showAlertDialog({ title: 'A', content: '', actions: [] }),
    { alertDialog: { visible: true, title: 'A', content: '', actions: [] } },
  ],

  [
    'opening a course drops the data of another one',
    { courseResources: entries('a'), documents: entries('a') },
    Home.setCourse({ id: 'math' } as never),
    { course: { id: 'math' }, documents: entries('a') },
  ],
  [
    'changing the current course keeps its data',
    { course: { id: 'math' }, courseResources: entries('a') },
    Home.setCourse({ id: 'math', role: 4 } as never),
    { course: { id: 'math', role: 4 }, courseResources: entries('a') },
  ],
  [
    'opening a sub-group drops the data of another one',
    { courseResources: entries('a'), subgroupResources: entries('r'), subgroupTasks: entries('a') },
    Home.setCurrentSubGroup({ id: 'x' }),
    { courseResources: entries('a'), currentSubGroup: { id: 'x' } },
  ],
])('%s', (_, before, action, after) => {
  // A field missing from the last column must be back at its initial value. Opening the course
  // math names only course and documents, so courseResources has to be reset while documents must
  // stay.
  expect(change(before, action)).toEqual({ ...initial, ...after });
});

// Here an addition or removal can be without effect: a hand with a user_id that is already listed
// isn't added again, whereas setSelectedHandUsers in the table above accepts a duplicate.
test.each<[string, Fields, { type: string }]>([
  [
    'a hand that is already raised',
    { raiseHandUsers: [{ user_id: 'a' }] },
    Home.setRaiseHandUsers({ method: 'add', data: { user_id: 'a' } as never }),
  ],
  ['a member who is added', {}, Home.setGroupMembers({ method: 'add', data: { user_id: 'a' } as never })],
  [
    'an outline that is removed',
    { courseOutlines: entries('a') },
    Home.setCourseOutline({ id: 'a', method: 'delete' }),
  ],
  ['an unknown kind of change', {}, Home.setDocuments({ method: 'move' } as never)],
  ['a request', {}, Home.stat()],
])('%s does not change the state', (_, before, action) => {
  const state = { ...initial, ...before } as HomeState;
  // Compares by identity, as Redux does to detect a change. An equal copy would fail here.
  expect(home(state, action)).toBe(state);
});

test('closing a course removes its data and nothing else', () => {
  const ofTheUser = {
    courseTeachList: entries('math'),
    documents: entries('a'),
    teamTimeFlag: 3,
    clipboard: { id: 'a' },
  };
  // These values have to differ from the initial ones, otherwise a field that clearCourseData
  // forgets would go unnoticed.
  const ofTheCourse = {
    course: { id: 'math' },
    courseResources: entries('a'),
    courseCurrentNode: { id: 'a' },
    raiseHandUsers: [{}],
  };
  const open = { ...ofTheUser, ...ofTheCourse };
  expect(change(open, Home.clearCourseData())).toEqual({ ...initial, ...ofTheUser });
  // Starts again from the open course, not from the result above, so this reset has to drop the
  // fields of the user as well.
  expect(change(open, Home.initHomeState())).toEqual(initial);
});
