/*
 * Feeds classroom events into a running app as a student and checks which pick, group and stars
 * are on screen. `enter` opens the class, and `receiveEvent` delivers a message from the teacher
 * straight to the store, without a messaging connection. The tests cover ratings that arrive early
 * or late, picks that come while another screen is open, activities that replace each other, and
 * an end that was missed while offline.
 */
import { HomeActions, ImActions } from '#/actions';
import { type Course, EventCode, type EventContent } from '#/domain/records';
import { pop, push } from '#/session/navigation';
import { dispatch, dispatchAsync } from '#/session/session';
import { openAppInCourse, waitForHeading, waitForIdle, waitUntil } from '../../../test/app';
import { setNetwork } from '../../../test/native';
import { school } from '../../../test/school';

const math = { id: 'math', name: '高等数学', role: 1 } as Course;
/**
 * Fills in the sender, the course and the running class, so a test gives just what matters.
 * `content` is spread last and can therefore override `course_id`.
 */
const receiveEvent = (msgCode: number, content: Omit<EventContent, 'random'> & { random?: number }) =>
  dispatch(
    ImActions.textMessageReceive({
      msgCode,
      msgBody: {
        operator: { id: '1001', nickname: '王老师' },
        group: { id: 'math' },
        content: { course_id: 'class-1', ...content } as EventContent,
      },
    }),
  );

async function enter() {
  const { screen, user } = await openAppInCourse('13800000011', math);
  push('courseStudentClass', { item: math, role: 1 });
  await waitForHeading('课堂测验');
  // The class is still loading when its heading appears; events sent before it settles could mix
  // with the loaded state.
  await waitForIdle();
  return { screen, user };
}

test('students see who is picked and then their stars; the next pick starts without stars', async () => {
  const { screen } = await enter();
  receiveEvent(EventCode.personPicked, {
    selectPerson: { id: '1005', nickname: '林小红' },
    choice_type: 1,
    pick_type: 2,
  });
  await screen.findByText('林小红');
  // The server sends this with every pick; it is not a rating yet.
  receiveEvent(EventCode.personRated, { pick_type: 2, star: 0, random: 3, be_evaluator_class_name: '一班' });
  await screen.findByText('一班');
  expect(screen.queryByText(/评星/)).toBeNull();
  receiveEvent(EventCode.ratingChanged, { pick_type: 2, star: 4, random: 3 });
  await screen.findByText('看来学习对你来说已经得心应手了，不错不错，继续保持呀~');
  // Zero is a real rating when it comes as a change, and has its own comment. The zero that came
  // with the pick above must show nothing.
  receiveEvent(EventCode.ratingChanged, { pick_type: 2, star: 0, random: 3 });
  await screen.findByText('好叭，老师这次就原谅你了~下一次要认真思考再作回答哟~');

  receiveEvent(EventCode.personPicked, {
    selectPerson: { id: '1004', nickname: '陈小明' },
    choice_type: 1,
    pick_type: 2,
  });
  // A late rating for the previous student, 1005, while 1004 is picked. The ids differ, so the
  // stars must not appear under the new name.
  receiveEvent(EventCode.ratingChanged, { pick_type: 2, star: 5, be_evaluator_user_id: '1005' });
  await screen.findByText('陈小明');
  expect(screen.queryByText('表现评星')).toBeNull();

  // For a group, `nickname` holds the group's name, and the card puts the name of the grouping
  // before it: 学习小组 and 第01组 become 学习小组-第01组.
  const selectPerson = { id: 'assigned-1', nickname: '第01组', subgroup_schemas_name: '学习小组' };
  receiveEvent(EventCode.personPicked, { selectPerson, choice_type: 2, pick_type: 3 });
  await screen.findByText('学习小组-第01组');
  await screen.findByText('成员：陈小明');
  // Groups are told apart by name here: stars for 第02组 don't belong to the picked 第01组.
  receiveEvent(EventCode.ratingChanged, { pick_type: 3, star: 5, assign_to_name: '第02组' });
  // Something that is absent can't be waited for, so the app must settle before the check means
  // anything.
  await waitForIdle();
  expect(screen.queryByText('表现评星')).toBeNull();
  receiveEvent(EventCode.pickClosed, {});
  await waitUntil(() => !screen.queryByText('学习小组-第01组'));
});

test('a pick shows once the student returns from raising a hand, unless it is over by then', async () => {
  const { screen } = await enter();
  const pick = { selectPerson: { id: '1004', nickname: '陈小明' }, choice_type: 1, pick_type: 2 };
  push('courseStudentRaiseHand', { item: { id: 'class-1', group_id: 'math' } });
  await waitForHeading('举手');
  // The pick arrives while the screen for raising hands covers the class. It is kept but not shown
  // there, and appears after `pop`.
  receiveEvent(EventCode.personPicked, pick);
  await waitForIdle();
  expect(screen.queryByText('陈小明')).toBeNull();
  pop();
  await screen.findByText('陈小明');

  push('courseStudentRaiseHand', { item: { id: 'class-1', group_id: 'math' } });
  await waitForHeading('举手');
  // This time the pick ends while the student is away, so returning must not bring it back.
  receiveEvent(EventCode.pickClosed, {});
  pop();
  await waitForIdle();
  expect(screen.queryByText('陈小明')).toBeNull();
});

// Each row is an event that starts another activity or ends the class. None of them mentions the
// pick, which has to close all the same.
test.each<[what: string, code: number, content: EventContent]>([
  ['plays something else', EventCode.coursewarePlayed, { node_id: 'math-film', courseware_type: 9 }],
  ['lets the class check in', EventCode.checkInOpened, {}],
  ['lets hands be raised', EventCode.handsOpened, { raise_hand_id: 'raise-2' }],
  ['begins a rush', EventCode.rushBegun, { rush_id: 'rush-2', duration: 600, count: 1 }],
  ['ends the class', EventCode.classEnded, {}],
])('an old activity closes once the teacher %s', async (_, code, content) => {
  const { screen } = await enter();
  // The stopped rush stays on screen with its result, which gives the pick an older activity to
  // replace.
  receiveEvent(EventCode.rushBegun, { rush_id: 'rush-1', duration: 600, count: 1, theme_content: '有极值吗？' });
  receiveEvent(EventCode.rushStopped, {});
  await screen.findByText('有极值吗？');
  receiveEvent(EventCode.personPicked, {
    selectPerson: { id: '1005', nickname: '林小红' },
    choice_type: 1,
    pick_type: 2,
  });
  await screen.findByText('林小红');
  expect(screen.queryByText('有极值吗？')).toBeNull();
  receiveEvent(code, content as object);
  await waitUntil(() => !screen.queryByText('林小红'));
});

// Each row names a record at the school and the change to it that shows that the class has moved
// on.
test.each([
  [
    'something else plays',
    'liveClasses',
    'class-1',
    { played_courseware: [{ node_id: 'math-film', courseware_type: 9, courseware_status: 1 }] },
  ],
  ['a rush runs', 'rushes', 'rush-1', { status: 1, duration: 0 }],
])('a missed end of a pick is noticed on reconnecting when %s', async (_, kind, id, fields) => {
  const { screen } = await enter();
  receiveEvent(EventCode.personPicked, {
    selectPerson: { id: '1005', nickname: '林小红' },
    choice_type: 1,
    pick_type: 2,
  });
  await screen.findByText('林小红');
  // The record changes while the app is offline and no event is delivered, so the state loaded
  // after reconnecting is the sole hint that the pick is over.
  setNetwork(false);
  await school.change(kind, id, fields);
  setNetwork(true);
  await waitUntil(() => !screen.queryByText('林小红'));
});

test('students see the stars of a group that was called up until they close them, and again with its next ones', async () => {
  const { screen, user } = await enter();
  // The card takes the names of the members from the store, so they have to be there before the
  // group is called up.
  await dispatchAsync(HomeActions.getGroupMembers({ group_id: 'math' }));
  // The last id belongs to nobody in the course and must simply be left out of the names.
  const group = { subgroup_schemas_name: '学习小组', assign_to_name: '第02组', user_ids: ['1005', '1004', 'gone'] };
  receiveEvent(EventCode.personRated, { pick_type: 4, choice_type: 2, star: 0, random: 1, ...group });
  await screen.findByText('学习小组-第02组');
  expect(screen.queryByText(/评星/)).toBeNull();
  receiveEvent(EventCode.ratingChanged, { pick_type: 4, choice_type: 2, star: 5, random: 1, ...group });
  await screen.findByText('表现评星');
  // The names follow the order of the course's members, not that of `user_ids`, which has 1005
  // first.
  expect(screen.getByText('成员：陈小明,林小红')).toBeTruthy();
  await user.press(screen.getByTestId('outside'));
  await waitUntil(() => !screen.queryByText('学习小组-第02组'));
  // The group is called up again, and then another one.
  const next = { pick_type: 4, choice_type: 2, star: 3, subgroup_schemas_name: '学习小组' };
  // The first round repeats the group whose card was just closed: closing it must not hide its
  // later stars. The second replaces it with another group without closing in between.
  for (const assign_to_name of ['第02组', '第01组']) {
    receiveEvent(EventCode.ratingChanged, { ...next, assign_to_name });
    await screen.findByText(`学习小组-${assign_to_name}`);
  }
});
