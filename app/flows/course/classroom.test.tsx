/*
 * Plays through a running class from different sides: teachers who start, end and steer it,
 * students who enter, check in and raise their hands, and people who are removed from it.
 * Typically enterAs brings the class into the store, an action is dispatched, and the result is
 * read from the store, the toasts, the router or the requests the school has received. Some tests
 * delay or replace a server answer so that something else happens while it is under way. The class
 * 'class-1' of the course 'math' runs from the start.
 */
import { HomeActions } from '#/actions';
import type { Course, Space } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { getRouter, push } from '#/session/navigation';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import { openApp, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import { shortenTimeouts } from '../../../test/timers';

const group_id = 'math';
const place = { group_id, course_id: 'class-1' };
const openClass = () => readState(({ home }) => home.liveClass);

/** Enters the running class as one of its people. */
async function enterAs(phone: string, role: number) {
  await startAs(phone);
  // The role decides what the user may do, and loading the class is scoped to the current course,
  // so the course is set before getOpenCourse.
  dispatch(HomeActions.setCourse({ id: group_id, role } as Course));
  dispatch(HomeActions.getOpenCourse({ group_id, is_in_course: 1, needJoin: true }));
  // Flows such as playCourseware drop their answer if its class is not the open one, so tests go
  // on once it is.
  await waitUntil(() => openClass().id);
}

test('a student enters the class, takes part in what is playing and leaves', async () => {
  await enterAs('13800000011', 1);
  expect(readState(({ im }) => im.playCourseware)).toMatchObject({ node_id: 'math-quiz' });
  dispatch(HomeActions.leaveCourse(place.course_id));
  await waitForToast('退出课堂成功');
});

test('the courseware of a class gets the id of the class if the server leaves it out', async () => {
  await startAs('13800000011');
  // This courseware has no course_id; withClassIds fills in the id of the class, here 'class-1'.
  const played_courseware = [{ node_id: 'math-quiz', courseware_type: 7, courseware_status: 1 }];
  await school.change('liveClasses', place.course_id, { played_courseware });
  await dispatchAsync(HomeActions.getOpenCourse({ group_id, is_in_course: 1 }));
  expect(readState(({ im }) => im.playCourseware)).toMatchObject({ node_id: 'math-quiz', course_id: place.course_id });
});

test('a teacher ends a class and starts another', async () => {
  await enterAs('13800000001', 3);
  dispatch(HomeActions.getTeamTeacherList({ time_flag: 1 }));
  const status = () => readState(({ home }) => home.courseTeachList.find(({ id }) => id === group_id)?.course_status);
  await waitUntil(({ home }) => home.courseTeachList.length);

  dispatch(HomeActions.closeCourse(place));
  await waitForToast('结束课堂成功');
  expect([openClass(), status()]).toEqual([{}, null]);

  const started = { group_name: '高等数学', parent_id: 'math-root', is_sync: false, class_ids: ['math-1'] };
  const answer = await dispatchAsync(HomeActions.openCourse({ group_id, ...started }));
  expect([openClass(), status()]).toEqual([answer?.success && answer.data, 1]);
});

// endClass lists the check-ins and closes them before it calls closeCourse, but waits 3000 ms at
// most. The flag slows the list down, and the pattern names the request that must then arrive
// first.
test.each([
  ['a check-in that runs ends before its class, also where the school would let it run', false, /register.close$/],
  ['a class does not wait long for its check-ins to end', true, /closeCourse$/],
])('%s', async (_, isSlow, first) => {
  await enterAs('13800000001', 3);
  if (isSlow) {
    // The limit in endClass is 3000 ms; it has to run out before the list, held back for 500 ms,
    // arrives.
    shortenTimeouts(3000);
    await school.delay('course/register/list', 500);
  }
  await dispatchAsync(HomeActions.closeCourse(place));
  expect(openClass()).toEqual({});
  // The closing of check-ins goes on after the limit, so its requests may still follow, and just
  // the first match counts.
  await waitForIdle();
  const closed = (await school.requests('')).filter(({ path }) => /register.close|closeCourse/.test(path));
  expect(closed[0]?.path).toMatch(first);
});

test('the check-in of an ended class is in the records, whoever ended the class', async () => {
  await startAs('13800000002');
  const known = async () => {
    const answer = await HomeApi.registerEvent({ group_id });
    return answer?.success ? answer.data.length : 0;
  };
  const before = await known();
  await school.change('liveClasses', 'class-1', { class_ids: ['math-1', 'math-2'] });
  // Goes to the API directly, past the flow that would close the check-in first.
  await HomeApi.closeCourse(place);
  expect(await known()).toBe(before + 1);
});

test('a class that starts after its teacher has opened another course does not replace the class of that one', async () => {
  await enterAs('13800000001', 3);
  const there = { group_id: 'english', group_name: '大学英语', parent_id: 'english-root', is_sync: false };
  await dispatchAsync(HomeActions.openCourse({ ...there, class_ids: ['english-1'] }));
  // The current course is still 'math', so the flow doesn't put the class of 'english' into the
  // store.
  expect(openClass()).toMatchObject({ id: place.course_id });
});

test('late answers do not bring back a class that has ended, nor its courseware', async () => {
  await enterAs('13800000001', 3);
  // fail also serves for answers that succeed: here it replaces the answer and holds it back by
  // ms.
  const late = (path: string, ms: number, data: object) => school.fail(path, { ms, body: { success: true, data } });
  await late('playCourseware', 100, { id: 'courseware-math-plan', node_id: 'math-plan' });
  await late('switch_course_sync', 200, { is_sync_resource: true });
  // openClass() is evaluated now, so this late answer still holds the running class.
  await late('getOpenCourse', 100, openClass());
  dispatch(HomeActions.getOpenCourse({ group_id, is_in_course: 1 }));
  dispatch(HomeActions.playCourseware({ ...place, node_id: 'math-plan' }));
  dispatch(HomeActions.switchSync({ ...place, is_sync: true }));
  dispatch(HomeActions.closeCourse(place));
  await waitUntil(() => !openClass().id);
  // The sync answer has the longest delay, 200 ms, so the others, held back for 100 ms, should
  // have arrived by then too.
  await waitForToast('开启同步成功');
  expect(openClass()).toEqual({});
  expect(readState(({ im }) => im.playCourseware.node_id)).toBe('math-quiz');
});

test.each([
  ['enters', HomeActions.getOpenCourse({ group_id, is_in_course: 1 })],
  ['comes back', HomeActions.returnToClass({ group_id })],
])('if the class changes during the request, it is loaded again for a user who %s', async (_, action) => {
  await enterAs('13800000011', 1);
  await waitForIdle();
  const asked = async () => (await school.requests('getOpenCourse')).length;
  const before = await asked();
  await school.delay('getOpenCourse', 100);
  dispatch(action);
  // A new object for the same course tells queryClass that its answer is stale, even with the id
  // unchanged.
  dispatch(HomeActions.setLiveClass({ ...openClass(), played_courseware: [] }));
  // One request for the action itself and one for the repeat.
  await waitUntil(async () => (await asked()) === before + 2);
});

test('a course without a class has none to enter', async () => {
  await startAs('13800000001');
  // A class left from another course, to show that an answer without a class clears it.
  dispatch(HomeActions.setLiveClass({ id: 'before', group_id: 'before' }));
  await dispatchAsync(HomeActions.getOpenCourse({ group_id: 'data', is_in_course: 1, needJoin: true }));
  expect(openClass().id).toBeUndefined();
  expect(await school.requests('joinCourse')).toEqual([]);
});

test.each([
  ['began', 'math', null, 1],
  ['ended', 'data', 1, null],
])('the status of a course is corrected if its class %s and the event was missed', async (_, id, before, after) => {
  await startAs('13800000001');
  dispatch(HomeActions.setCourse({ id, role: 3, course_status: before } as Course));
  // The status is compared before the flow looks at is_in_course, so 2 serves as well as 1 here.
  await dispatchAsync(HomeActions.getOpenCourse({ group_id: id, is_in_course: 2 }));
  expect(readState(({ home }) => home.course.course_status)).toBe(after);
});

describe('what the class shows', () => {
  const play = (node_id: string, courseware_name: string, courseware_type: number, msg_only?: boolean) =>
    dispatch(
      HomeActions.playCourseware({
        ...place,
        node_id,
        courseware_name,
        courseware_type,
        resource_id: `quote-${node_id}`,
        msg_only,
      }),
    );
  const played = () => school.requests('course/playCourseware');

  test('changes when the teacher plays something else, not when it plays already', async () => {
    await enterAs('13800000001', 3);
    play('math-quiz', '课堂测验', 7);
    play('math-plan', '教学进度.pdf', 6);
    await waitUntil(({ im }) => im.playCourseware.node_id === 'math-plan');
    // Status 1 marks what plays now; 'math-quiz', which played before, has gone to 2.
    expect(openClass().played_courseware?.map(({ courseware_status }) => courseware_status)).toEqual([2, 2, 1]);
    // 'math-quiz' was already playing, so its call ended in the flow without a request, and only
    // 'math-plan' was sent.
    expect(await played()).toHaveLength(1);

    // msg_only skips that shortcut, so a second request goes out although 'math-plan' is already
    // playing.
    play('math-plan', '教学进度.pdf', 6, true);
    await waitUntil(async () => (await played()).length === 2);
  });

  test('returns to the previous courseware when the teacher changes their mind at once', async () => {
    await enterAs('13800000001', 3);
    play('math-plan', '教学进度.pdf', 6);
    // The store still says that 'math-quiz' plays, but pendingPlays is 1 while 'math-plan' is
    // under way, so this request is sent too.
    play('math-quiz', '课堂测验', 7);
    await waitUntil(async () => (await played()).length === 2);
  });

  test('ends with the last choice when the teacher changes it quickly', async () => {
    await enterAs('13800000001', 3);
    await school.delay('switch_course_sync', 150);
    dispatch(HomeActions.switchSync({ ...place, is_sync: true }));
    dispatch(HomeActions.switchSync({ ...place, is_sync: false }));
    await waitForToast('取消同步成功');
    await waitForIdle();
    expect(openClass().is_sync_resource).toBe(false);
  });

  test('keeps what it shows when the school refuses', async () => {
    await enterAs('13800000011', 1);
    const before = openClass();
    dispatch(HomeActions.switchFolder({ ...place, parent_id: 'math-limits' }));
    await waitForToast('没有权限。');
    // toBe compares identity: a refusal must not even write an equal copy of the class.
    expect(openClass()).toBe(before);
  });

  test.each(['math-plan', 'math-lecture'])('marks a resource as taught: %s', async (node_id) => {
    await enterAs('13800000001', 3);
    dispatch(HomeActions.getGroupResources({ group_id }));
    const nodes = () => readState(({ home }) => home.courseResources);
    await waitUntil(() => nodes().length);
    dispatch(HomeActions.updateCourseware({ ...place, node_id, content: { finish_teaching: 1 } }));
    await waitUntil(() => nodes().find(({ id }) => id === node_id)?.finish_teaching === 1);
  });
});

describe('what students do in a class', () => {
  test('checking in by code: one request however often they tap, and the screen learns the outcome', async () => {
    await startAs('13800000011');
    const tap = (code: string) => dispatchAsync(HomeActions.checkInByCode({ code }));
    // The second tap with the same code shares the outcome of the first; a different code during
    // that request gets undefined.
    const [first, same, other] = await Promise.all([tap('246810'), tap('246810'), tap('135791')]);
    expect([first?.success, same?.success, other]).toEqual([true, true, undefined]);
    expect(await school.requests('register/sign/code')).toHaveLength(1);
    // Once the request is settled, the same code is tried anew, and this time it is refused.
    expect(await tap('246810')).toMatchObject({ success: false, code: 50011 });
  });

  test('checking in by scan', async () => {
    await startAs('13800000011');
    dispatch(HomeActions.checkIn({ register_id: 'register-1' }));
    await waitForToast('签到成功');
  });

  test('rushing for an answer', async () => {
    await school.change('rushes', 'rush-1', { status: 1 });
    await startAs('13800000011');
    expect(await dispatchAsync(HomeActions.studentRushAnswer({ ...place, rush_id: 'rush-1' }))).toMatchObject({
      success: true,
    });
  });

  test('raising their hands, which the teacher sees', async () => {
    await startAs('13800000001');
    dispatch(HomeActions.getRaiseHandList({ group_id, raise_hand_id: 'raise-1' }));
    await waitUntil(({ home }) => home.selectedHandUsers.length);
    const names = readState(({ home }) =>
      [home.raiseHandUsers, home.selectedHandUsers].flat().map((hand) => hand.nickname),
    );
    expect(names).toEqual(['陈小明', '林小红']);
  });
});

describe('somebody who may no longer be in the class', () => {
  /** Stands on the raise-hand screen of the class when the next sign of presence is due. */
  async function standInClass(phone: string, space?: Space) {
    await startAs(phone);
    const { screen } = await openApp();
    await waitUntil(() => getRouter().name === 'Home');
    dispatch(HomeActions.setCourse({ id: group_id, role: 1 } as Course));
    if (space) dispatch(HomeActions.setSelectSpace(space));
    push('courseStudentClass', { item: { id: group_id } as Course, role: 1 });
    push('courseStudentRaiseHand', { item: place as never });
    await waitUntil(() => getRouter().name === 'courseStudentRaiseHand');
    return screen;
  }

  test.each([
    ['the course', 3003247, '非课程成员不允许进入课堂'],
    ['its classes', 3003245, '非课堂指定班级成员不允许进入课堂'],
  ])('is taken out of it after a removal from %s', async (_, code, text) => {
    await standInClass('13800000011');
    // For 3003245 the student moves to another class but stays in the course; otherwise they leave
    // the course 'math' altogether.
    if (code === 3003245) await school.change('members', 'math-1', { class_id: 'math-2' });
    else await school.change('members', 'math-1', { group_id: 'physics' });
    dispatch(HomeActions.joinCourse(place));
    await waitForToast(text);
    await waitUntil(() => getRouter().name === 'Home');
  });

  test('learns at the next sign of presence that the class has ended', async () => {
    const screen = await standInClass('13800000011');
    // returnToClass compares the open class with the one that was open when it began, so the class
    // must be loaded before it ends.
    await waitForIdle();
    await school.change('liveClasses', 'class-1', { end_time: '2026-01-01 10:00:00' });
    // The refusal has no text in notAllowed, so the flow runs returnToClass, which finds no
    // running class, and getOpenCourse then shows the notice.
    dispatch(HomeActions.joinCourse(place));
    await screen.findByText('课堂已关闭');
  });

  test('stays as a supervisor, even if the server refuses', async () => {
    await standInClass('13800000021', { type: 'supervision', title: '督导空间' });
    // This code takes a student out of the class; for an observer the flow returns before the
    // toast and closeClass.
    await school.fail('course/joinCourse', { body: { success: false, code: 3003245, message: '' } });
    dispatch(HomeActions.joinCourse(place));
    const [request] = await waitUntil(async () => {
      const requests = await school.requests('course/joinCourse');
      return requests.length && requests;
    });
    expect(request?.body).toMatchObject({ is_observers: true });
    await waitForIdle();
    expect(getRouter().name).toBe('courseStudentRaiseHand');
  });
});
