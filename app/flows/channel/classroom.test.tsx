/*
 * Checks how messages from a class, such as rushes, ratings, courseware and the end of the class,
 * change the store, the open screens and the dialogs. `stand` signs a user in, puts a course and
 * its running class in the store and opens screens; `hear` then delivers a message as if it had
 * just been received. The order matters: screens load data when they open, so a test lets them
 * come to rest before it takes a snapshot or sends a message. Where a reload could follow, the
 * school's own record is changed first, so that both agree.
 */
import { HomeActions, ImActions } from '#/actions';
import { type Course, EventCode, type EventContent } from '#/domain/records';
import { getRouter, pop, push, type RouteName } from '#/session/navigation';
import { dispatch, dispatchAsync, readState, session } from '#/session/session';
import type { ImState } from '#/state/im';
import { openApp, openScreenNames, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

const STUDENT = 1;
const ASSISTANT = 2;
const TEACHER = 3;
/**
 * The phone decides who is signed in. The role is given separately to the course and the screens,
 * so a test can also combine a student with a teacher's screen.
 */
const phones = { [STUDENT]: '13800000011', [ASSISTANT]: '13800000002', [TEACHER]: '13800000001' };
const teacher = { id: '1001', nickname: '王老师' };
/**
 * The student who is signed in by default. For an assistant, the same person is someone else in
 * the class.
 */
const me = { id: '1004', nickname: '陈小明' };

type Place = 'courseStudentClass' | 'courseTeacherClass' | 'courseStudentRaiseHand' | 'courseRaiseHand' | 'courseSign';
type Screens = (Place | 'courseSignRepair' | 'courseSignDetail' | 'courseDetail')[];

/** Stands on the last of these screens while class-1 of the current course runs. */
async function stand(role: keyof typeof phones, ...screens: Screens) {
  await startAs(phones[role]);
  const app = await openApp();
  // The user's id has to be there first, since messages are judged by whether they concern this
  // user.
  await waitUntil(({ auth }) => getRouter().name === 'Home' && auth.user.id);
  dispatch(HomeActions.setCourse({ id: 'math', role } as Course));
  // Set before the screens open, so that they find a running class. `class-1` is also the class
  // that `hear` names by default.
  dispatch(HomeActions.setLiveClass({ id: 'class-1', group_id: 'math', creator: '1001' }));
  const item = { id: 'math', status: 1 } as Course;
  // The cast picks one name to stand for all of them, because each screen gets the same parameters
  // here.
  for (const screen of screens) push(screen as 'courseStudentClass', { item, role });
  await waitUntil(() => getRouter().name === (screens.at(-1) as RouteName));
  // Answers to the requests of the screens would otherwise arrive between a snapshot and its
  // comparison.
  await waitForIdle();
  return app;
}
/**
 * `content` is spread after the default `course_id`, so a case can name another class, such as
 * `class-2`. The group stays `math` even then.
 */
const hear = (msgCode: number, content: EventContent = {}, operator = teacher) =>
  dispatch(
    ImActions.textMessageReceive({
      msgCode,
      msgBody: { operator, group: { id: 'math', name: '高等数学' }, content: { course_id: 'class-1', ...content } },
    }),
  );

const rush = { rush_id: 'rush-1', course_id: 'class-1', duration: 10, count: 1 };
const task = { rush_activity_id: 'task-1' };
const star = { star: 3, be_evaluator_user_id: '1004', be_evaluator_nickname: '陈小明' };
/**
 * What the store keeps of a message includes the `course_id` that `hear` has added.
 */
const heard = (content: object) => ({ course_id: 'class-1', ...content });

type Case = {
  what: string;
  role?: keyof typeof phones;
  at?: Place;
  /**
   * Only the three rush fields that the test dispatches below take effect. Any other field needs
   * its own dispatch there.
   */
  held?: Partial<ImState>;
  event: [code: number, content?: EventContent, operator?: typeof teacher];
  /** what the event changes; all else has to stay */
  after?: Partial<ImState>;
};
// A case without `after` expects that nothing changes. For ratings, the fields decide the place:
// `evaluate_type` 3 with `pick_type` 4 fills `randomNumScoreContent`, the same without a
// `pick_type` fills `rushAnswerScoreContent`, and `evaluate_type` 4 fills `teacherScoreContent`,
// but only on the screen for raised hands. A rush or a task that has begun also leaves its id in
// `latestRush`.
test.each<Case>([
  {
    what: 'a rush takes the place of a rush task',
    held: { rushTaskContent: task, rushAnswerScoreContent: star },
    event: [EventCode.rushBegun, rush],
    after: { rushTaskContent: {}, rushAnswerScoreContent: {}, rushContent: rush, latestRush: 'rush-1' },
  },
  {
    what: 'a rush that is announced again does not restart',
    held: { rushContent: { ...rush, is_end: true } },
    event: [EventCode.rushBegun, rush],
  },
  { what: 'a rush of another class is ignored', event: [EventCode.rushBegun, { ...rush, course_id: 'class-2' }] },
  { what: 'a rush does not show for assistants', role: ASSISTANT, event: [EventCode.rushBegun, rush] },
  {
    what: 'the end of a rush also reaches assistants who have it open',
    role: ASSISTANT,
    held: { rushContent: rush },
    event: [EventCode.rushClosed],
    after: { rushContent: {} },
  },
  {
    what: 'a stopped rush stays on the screen',
    held: { rushContent: rush },
    event: [EventCode.rushStopped],
    after: { rushContent: { ...rush, is_end: true } },
  },
  { what: 'the end of a rush that is not open changes nothing', event: [EventCode.rushStopped] },
  {
    what: 'a rush task that is announced again does not restart',
    held: { rushTaskContent: { ...task, is_end: true } },
    event: [EventCode.rushTaskBegun, task],
  },
  {
    what: 'the restart of a rush task that is running changes nothing',
    held: { rushTaskContent: task },
    event: [EventCode.rushTaskRestarted, task],
  },
  {
    what: 'the restart of a rush task that the student has closed shows it again',
    held: { rushContent: rush },
    event: [EventCode.rushTaskRestarted, task],
    after: { rushContent: {}, rushTaskContent: { ...task, is_restart: true }, latestRush: 'task-1' },
  },
  { what: 'a pick without a person picks nobody', event: [EventCode.personPicked, { choice_type: 1, pick_type: 2 }] },
  {
    what: 'stars after a pick by number',
    event: [EventCode.personRated, { ...star, pick_type: 4, evaluate_type: 3 }],
    after: {
      randomNumScoreContent: heard({ ...star, pick_type: 4, evaluate_type: 3 }) as never,
    },
  },
  {
    what: 'the 0 stars before any rating, which may arrive twice',
    event: [EventCode.ratingChanged, { ...star, star: 0, pick_type: 4 }],
    after: {
      randomNumScoreContent: heard({ ...star, star: undefined, pick_type: 4 }) as never,
    },
  },
  {
    what: 'stars for a rush',
    event: [EventCode.personRated, { ...star, evaluate_type: 3 }],
    after: { rushAnswerScoreContent: heard({ ...star, evaluate_type: 3 }) as never },
  },
  {
    what: 'stars for a rush that come during the next one',
    held: { rushContent: rush },
    event: [EventCode.personRated, { ...star, evaluate_type: 3 }],
  },
  {
    what: 'stars for a raised hand do not show on the screen of the class',
    event: [EventCode.personRated, { ...star, evaluate_type: 4 }],
  },
  {
    what: 'stars for a raised hand show on the screen for raised hands',
    at: 'courseStudentRaiseHand',
    event: [EventCode.personRated, { ...star, evaluate_type: 4 }],
    after: { teacherScoreContent: heard({ ...star, evaluate_type: 4 }) as never },
  },
  { what: "another student's hand", at: 'courseStudentRaiseHand', event: [40017, { user_id: '1005', hand_status: 2 }] },
  {
    what: "the student's own hand",
    at: 'courseStudentRaiseHand',
    event: [EventCode.handChanged, { user_id: '1004', hand_status: 2 }, me],
    after: { raiseHand: heard({ user_id: '1004', hand_status: 2, is_start: true }) as never },
  },
])('in a live class: $what', async ({ role = STUDENT, at = 'courseStudentClass', held = {}, event, after }) => {
  await stand(role, at);
  if (held.rushContent) dispatch(ImActions.setIMRushContent(held.rushContent));
  if (held.rushTaskContent) dispatch(ImActions.setIMRushTaskContent(held.rushTaskContent));
  if (held.rushAnswerScoreContent) dispatch(ImActions.setIMRushAnswerScoreContent(held.rushAnswerScoreContent));
  // Taken after the held contents are in, so that `after` lists only what the message itself does.
  const before = readState(({ im }) => im);
  hear(...event);
  // Compares the whole state, so a side effect on another field fails, too. `toEqual` treats an
  // undefined field like a missing one, which the case with 0 stars relies on.
  expect(readState(({ im }) => im)).toEqual({ ...before, ...after });
});

// Status 2 raises the hand and status 1 takes it down. The same message twice has to leave one
// entry, and one message is then enough to remove it.
test('the teacher sees each raised hand once, until it is down', async () => {
  await stand(ASSISTANT, 'courseTeacherClass', 'courseRaiseHand');
  const hands = () => readState(({ home }) => home.raiseHandUsers.map(({ nickname }) => nickname));
  hear(EventCode.handChanged, { user_id: me.id, hand_status: 2 }, me);
  hear(EventCode.handChanged, { user_id: me.id, hand_status: 2 }, me);
  expect(hands()).toEqual(['陈小明']);
  hear(EventCode.handChanged, { user_id: me.id, hand_status: 1 }, me);
  expect(hands()).toEqual([]);
});

describe('what the teacher plays', () => {
  const quiz = { node_id: 'math-quiz', resource_id: 'quiz', courseware_type: 7 };
  const film = { node_id: 'math-film', resource_id: 'film', courseware_type: 9 };
  // Tells what this device shows, which can differ from what the teacher plays as long as a switch
  // is only offered.
  const playing = () => readState(({ im }) => im.playCourseware.node_id);

  test('shows at once, but is only offered to a student who is in a question set', async () => {
    const { screen, user } = await stand(STUDENT, 'courseStudentClass');
    await waitForIdle();
    // The film opens, and the quiz replaces it at once. The second film finds the student in the
    // quiz, so the quiz stays until the student agrees.
    for (const courseware of [film, quiz, film]) hear(EventCode.coursewarePlayed, courseware);
    expect(playing()).toBe('math-quiz');
    const played = readState(({ home }) => home.liveClass.played_courseware);
    // The list follows the teacher, not this device. The film was played twice but is listed once,
    // in front and with status 1, while the quiz has moved to position 1 with status 2.
    expect(played).toMatchObject([
      { node_id: 'math-film', courseware_status: 1, sort_position: 0, group_id: 'math' },
      { node_id: 'math-quiz', courseware_status: 2, sort_position: 1 },
    ]);
    await screen.findByText('教师已打开其他课件，是否进入查看');
    await user.press(screen.getByText('确定'));
    await waitUntil(() => playing() === 'math-film');
  });

  test.each([
    ['shows on their other devices, too', '', 'math-film'],
    ['is only offered on a device where somebody is writing', '我的想法', 'math-quiz'],
  ])('%s', async (_, written, shown) => {
    const { screen } = await stand(TEACHER, 'courseTeacherClass');
    // The class from the school plays the quiz. Without this wait, that could still arrive after
    // the film and replace it.
    await waitUntil(() => playing() === 'math-quiz');
    // Stands for the page in the web view. `written` is the text that a switch to other courseware
    // would lose.
    session.webview = { postMessage: jest.fn(), written };
    // The school has to know the film as well, or a reload of the class would bring the quiz back.
    await school.change('liveClasses', 'class-1', { played_courseware: [{ ...film, courseware_status: 1 }] });
    hear(EventCode.coursewarePlayed, film);
    // With a text, the quiz is playing already and the check below holds from the start. Only the
    // question proves that the message has been handled.
    if (written) await screen.findByText('教师已打开其他课件，是否进入查看');
    await waitUntil(() => playing() === shown);
  });

  test('is no longer offered once the teacher is back at what the student sees', async () => {
    const { screen } = await stand(STUDENT, 'courseStudentClass');
    await waitForIdle();
    // The film is offered because the quiz is open. The second quiz matches what the student sees,
    // so that offer has to go.
    for (const courseware of [quiz, film, quiz]) hear(EventCode.coursewarePlayed, courseware);
    await waitForIdle();
    expect(screen.queryByText(/^教师已打开其他课件/)).toBeNull();
    expect(playing()).toBe('math-quiz');
  });

  test('is offered again after the student has declined when the teacher switches the sync, not with each reload of the class', async () => {
    const { screen, press } = await stand(STUDENT, 'courseStudentClass');
    const question = /^教师已打开其他课件/;
    // Announces the state of the sync and waits until a reload of the class that follows is over.
    // The school's record has to be changed before the call.
    const look = async (is_sync_resource: boolean) => {
      hear(EventCode.syncSwitched, { is_sync_resource });
      await waitForIdle();
    };
    // The quiz of the class plays; the student goes on with a discussion.
    dispatch(ImActions.setIMPlayCourseware({ node_id: 'math-discussion', courseware_type: 8 }));
    await school.change('liveClasses', 'class-1', { is_sync_resource: true });
    await look(true);
    await press('取消');
    // The same state once more is no switch, so the declined question may not return.
    await look(true);
    expect(screen.queryByText(question)).toBeNull();
    // Now the state really changes from true to false. That asks again, and this time the student
    // accepts the quiz.
    await school.change('liveClasses', 'class-1', { is_sync_resource: false });
    await look(false);
    await press('确定');
    expect(playing()).toBe('math-quiz');
  });

  test('tells the page of the question set which question to show', async () => {
    await stand(STUDENT, 'courseStudentClass');
    const postMessage = jest.fn();
    session.webview = { postMessage };
    dispatch(ImActions.setIMPlayCourseware(quiz));
    hear(EventCode.questionShown, { paper_id: 'other', sequence: 1, type: 'show' });
    // `paper_id` has to equal the `resource_id` of the open question set. The message for `other`
    // is dropped, so the page gets a single post, for sequence 2.
    hear(EventCode.questionShown, { paper_id: 'quiz', sequence: 2, type: 'show' });
    expect(postMessage.mock.calls.map(([text]) => JSON.parse(text))).toEqual([
      { type: 'custom', data: { type: 'ques_interact', data: { sequence: 2, type: 'show' } } },
    ]);
  });
});

// On `courseDetail` alone there is nothing to confirm, and the next class loads at once. With a
// screen of the class open, the start of the next one has to wait behind the message.
test.each<Screens>([['courseDetail'], ['courseDetail', 'courseStudentClass']])(
  'after the end of a class, the next one loads once the user has confirmed the end: %s',
  async (...screens) => {
    const { press } = await stand(STUDENT, ...screens);
    hear(EventCode.classEnded);
    hear(EventCode.classBegun);
    if (screens.length > 1) {
      await waitForIdle();
      // What the next class does may not lie behind the message that leads out of it.
      expect(readState(({ home }) => home.liveClass)).toEqual({});
      await press('确定');
    }
    // The class that `stand` has set carries no `class_ids`, so finding them shows that this one
    // was loaded from the school.
    const { class_ids } = await waitUntil(({ home }) => home.liveClass.id && home.liveClass);
    expect(class_ids).toContain('math-1');
    expect(getRouter().name).toBe('courseDetail');
  },
);

describe('the end of a class', () => {
  const course = { id: 'math', course_status: 1 } as Course;
  // The status of the course in the list, which is 1 while its class runs and null after the end.
  const status = () => readState(({ home }) => home.courseStuList[0]?.course_status);

  test.each<Screens>([['courseStudentClass'], ['courseTeacherClass', 'courseSign', 'courseSignRepair']])(
    'closes its screens once the user has confirmed it: %s',
    async (...screens) => {
      const { screen, user } = await stand(STUDENT, 'courseDetail', ...screens);
      await waitForIdle();
      // Put in only after the screens have come to rest, since their own loading could replace the
      // list.
      dispatch(HomeActions.setTeamStudentList([course]));
      hear(EventCode.classEnded);
      // The list is updated at once, without waiting for the confirmation. Only the screens stay
      // open until then.
      expect(status()).toBeNull();
      await screen.findByText('课堂已关闭');
      expect(getRouter().name).toBe(screens.at(-1));
      await user.press(screen.getByText('确定'));
      await waitUntil(() => getRouter().name === 'courseDetail');
    },
  );

  // Each row gives the user's situation, the screens, the content and sender of the message, and
  // the screen that is left. Whoever ended the class is taken out of it without a question; the
  // others stay where they are. The status becomes null in all three, even when the message names
  // `class-2`, as its group is still `math`.
  test.each<[string, Screens, EventContent, typeof teacher, string]>([
    ['who has ended it themselves', ['courseStudentClass'], {}, me, 'courseDetail'],
    ['who is not in it', ['courseSign'], {}, teacher, 'courseSign'],
    ['who is in another one', ['courseStudentClass'], { course_id: 'class-2' }, teacher, 'courseStudentClass'],
  ])('shows no dialog to a user %s', async (_, screens, content, operator, left) => {
    await stand(STUDENT, 'courseDetail', ...screens);
    // Screens ask by themselves whether a class runs.
    await waitForIdle();
    dispatch(HomeActions.setTeamStudentList([course]));
    hear(EventCode.classEnded, content, operator);
    // Gives a dialog one turn of the event loop to open. Checked right away, its absence would
    // prove nothing.
    await new Promise((opened) => setTimeout(opened));
    expect([status(), getRouter().name]).toEqual([null, left]);
    expect(readState(({ home }) => home.alertDialog.visible)).toBe(false);
  });

  test('is not undone by an answer that was still in flight', async () => {
    await stand(STUDENT, 'courseDetail');
    dispatch(HomeActions.setTeamStudentList([course]));
    // Nobody has told yet which class it is.
    dispatch(HomeActions.setLiveClass({}));
    // The delay makes sure that the end is heard while the question for the open class is still
    // unanswered.
    await school.delay('getOpenCourse', 100);
    const answer = dispatchAsync(HomeActions.getOpenCourse({ group_id: 'math', is_in_course: 2 }));
    hear(EventCode.classEnded);
    // The request itself succeeds. Its answer is older than the end of the class, though, so
    // neither the status nor the class may come back from it.
    expect(await answer).toMatchObject({ success: true });
    expect([status(), readState(({ home }) => home.liveClass)]).toEqual([null, {}]);
  });

  test('the end of a check-in closes its screens and their dialog, not the class', async () => {
    const { press } = await stand(
      ASSISTANT,
      'courseTeacherClass',
      'courseSign',
      'courseSignDetail',
      'courseSignRepair',
    );
    // Opens the dialog that asks whether to end the check-in. The message then arrives while it is
    // still unanswered.
    await press('结束签到');
    await waitUntil(({ home }) => home.alertDialog.visible);
    hear(EventCode.checkInClosed);
    await waitForToast('签到已关闭');
    // The detail and repair screens are gone, but the check-in screen below them stays, and so
    // does the class.
    expect(openScreenNames()).toMatch(/courseTeacherClass,courseSign$/);
    expect(readState(({ home }) => home.alertDialog.visible)).toBe(false);
  });

  test('the end of a check-in does not close the list that the teacher has opened since', async () => {
    await stand(ASSISTANT, 'courseTeacherClass', 'courseSign', 'courseSignRepair');
    // Holds back the list of check-ins, so that the user can move from the repair screen to a
    // detail screen before it arrives.
    await school.delay('course/register/list', 300);
    hear(EventCode.checkInClosed);
    pop();
    push('courseSignDetail', { item: { id: 'math', status: 1, group_id: 'math', course_id: 'class-1' } });
    await waitForIdle();
    // Only screens that were open when the check-in ended may be closed. This one was opened
    // later, so it stays on top.
    expect(openScreenNames()).toMatch(/courseSign,courseSignDetail$/);
  });
});
