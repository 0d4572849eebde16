/*
 * Drives the course creation screen in the running app against a test school whose answers can be
 * delayed, replaced or lost. Each test opens the form through openForm, acts through visible
 * texts, and then compares the recorded creation requests with what it expects. Answers have to be
 * rigged before the step that triggers the request, so the order of the lines within a test
 * matters.
 */
import { getRouter, goBack, push } from '#/session/navigation';
import { openApp, startAs, waitForIdle, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';

/**
 * The user id must be in the store before the form opens, since the form looks up the school,
 * stage and term by it. The returned name is the input element itself, found once the form is on
 * screen.
 */
async function openForm(phone = '13800000001') {
  await startAs(phone);
  const { screen, user } = await openApp();
  await waitUntil(({ auth }) => auth.user.userId);
  push('courseCreate', { time_flag: 1 });
  const name = await screen.findByPlaceholderText('请输入课程名称');
  return { screen, user, name };
}
/**
 * Gives the bodies of all recorded creation requests, including one whose answer got lost, so its
 * length counts attempts rather than successes.
 */
const created = async () => (await school.requests('group/addGroup')).map(({ body }) => body);

test('a name that is too long is cut, and pressing twice makes one course, which opens', async () => {
  const { screen, user, name } = await openForm();
  // Stage and term have to be loaded first: while a place is busy, the form refuses the press with
  // a toast and sends nothing.
  await screen.findByText('本科');
  await screen.findByText(/学年/);
  await user.paste(name, '概'.repeat(300));
  await waitForToast('课程名称不能超过255字');
  expect(name.props.value).toBe('概'.repeat(255));

  // The delay keeps the first request open long enough for the second press to meet a busy button.
  await school.delay('group/addGroup', 200);
  await user.press(screen.getByText('确定'));
  screen.getByRole('button', { name: '确定', busy: true });
  await user.press(screen.getByText('确定'));
  await user.press(await screen.findByText('确认'));
  await waitUntil(() => getRouter().name === 'courseDetail');

  // The period starts at midnight today and ends in the last millisecond of the 300th day after
  // it. Started on 1 January 2025, 301 days lead to 29 October 00:00, and one millisecond less
  // gives 28 October 23:59:59.999. setDate counts calendar days, so a clock change in between does
  // not shift the result.
  const midnight = new Date();
  midnight.setHours(0, 0, 0, 0);
  const end = new Date(midnight);
  end.setDate(end.getDate() + 301);
  // A list of exactly one body also proves that the second press sent nothing.
  expect(await created()).toEqual([
    {
      siteName: '概'.repeat(255),
      description: '',
      schoolId: '1',
      domainCode: 'BK',
      termCode: expect.stringMatching(/^\d{4}-\d{4}-\d$/),
      startTime: midnight.toISOString(),
      endTime: new Date(end.getTime() - 1).toISOString(),
      joinType: 1,
      publicType: 3,
      lock: 1,
      courseProperty: '1',
      download: 2,
      reourceTree: 2,
      statistics: 2,
    },
  ]);
});

test('a course needs a name, but no school', async () => {
  const { screen, user, name } = await openForm('13800000041');
  await user.type(name, '  ');
  await user.press(screen.getByText('确定'));
  await waitForToast('课程名称为空，无法创建课程');

  // Typing appends to the two spaces that are already there. The expected '  摄影 ' shows that the
  // name is trimmed for the check only and sent as typed.
  await user.type(name, '摄影 ');
  await user.press(screen.getByText('确定'));
  await screen.findByText(/^课程《/);
  expect(await created()).toEqual([
    expect.objectContaining({ siteName: '  摄影 ', schoolId: '', domainCode: '', termCode: '' }),
  ]);
});

test('a course of a school without terms has none, not the term of the school that was chosen before', async () => {
  const result = [
    { schoolId: '1', schoolName: '示范大学' },
    { schoolId: '3', schoolName: '海滨师范学院' },
  ];
  // Despite its name, fail serves here to replace the answer: the user now has two schools, and
  // the form starts with the first.
  await school.fail('queryUserSchoolInfo', { body: { code: 200, result } });
  const { screen, user, name } = await openForm();
  await screen.findByText(/学年/);
  // Set only after the first school's term is on screen, so the switch really has an old term to
  // get rid of.
  await school.fail('term/list', { body: { code: 200, result: [] } });
  await user.press(screen.getByText('示范大学'));
  await user.press(await screen.findByText('海滨师范学院'));
  await screen.findByText('本科');
  await user.type(name, '诗词');
  await user.press(screen.getByText('确定'));
  await screen.findByText(/^课程《/);
  expect(await created()).toEqual([expect.objectContaining({ schoolId: '3', domainCode: 'BK', termCode: '' })]);
});

test('going back asks first while another stage is chosen', async () => {
  const { screen, user } = await openForm();
  // A row is found by the value it currently shows, so the caller has to name the present stage as
  // well as the new one.
  const choose = async (before: string, stage: string) => {
    await user.press(await screen.findByText(before));
    await user.press(await screen.findByRole('radio', { name: stage }));
  };
  await choose('本科', '研究生');
  goBack();
  await user.press(await screen.findByText('继续填写'));
  // Choosing the first stage again leaves no difference to the start, so the second attempt to go
  // back closes the form without a question.
  await choose('研究生', '本科');
  goBack();
  await waitUntil(() => getRouter().name === 'Home');
});

test('a course can not be created while its school loads; a failed load can be retried', async () => {
  await school.fail('queryUserSchoolInfo', { drop: true, times: 2 });
  const { screen, user, name } = await openForm();
  await user.type(name, '诗词');
  const retry = await screen.findByText('加载失败，重新加载');
  // With a failed school lookup the press leads to a question instead of a refusal, and cancelling
  // it must not send a request.
  await user.press(screen.getByText('确定'));
  await screen.findByText(/^学校信息加载失败/);
  await user.press(screen.getByText('取消'));
  // Holds the terms back after the stage has appeared, so that the next press falls into the time
  // when a place is still loading.
  await school.delay('term/list', 2000);
  await user.press(retry);
  await screen.findByText('本科');
  await user.press(screen.getByText('确定'));
  await waitForToast('学校信息正在加载，请稍候');
  // Covers both earlier presses: neither the cancelled one nor the refused one may have reached
  // the school.
  expect(await created()).toEqual([]);
  await screen.findByText(/学年/);
  await user.press(screen.getByText('确定'));
  await screen.findByText(/^课程《/);
  expect(await created()).toEqual([expect.objectContaining({ schoolId: '1', domainCode: 'BK' })]);
});

test('a course can be created although the terms fail to load', async () => {
  // Fails often enough that repeated requests for the terms fail as well.
  await school.fail('term/list', { body: { code: 500 }, times: 9 });
  const { screen, user, name } = await openForm();
  await user.type(name, '诗词');
  await screen.findByText('加载失败，重新加载');
  await user.press(screen.getByText('确定'));
  await user.press(await screen.findByText('继续创建'));
  await screen.findByText(/^课程《/);
  // Only the term is missing; the school and stage that did load are still sent.
  expect(await created()).toEqual([expect.objectContaining({ schoolId: '1', domainCode: 'BK', termCode: '' })]);
});

test('without a response the course may exist, so the user is offered the course list', async () => {
  const { screen, user, name } = await openForm('13800000041');
  await user.type(name, '摄影');
  await school.fail('group/addGroup', { drop: true });
  await user.press(screen.getByText('确定'));
  await user.press(await screen.findByText('查看列表'));
  await waitUntil(() => getRouter().name !== 'courseCreate');
  expect(await school.requests('group/teacher/groups')).toHaveLength(1);
});

test('a course that may already exist is created again only after a confirmation', async () => {
  const { screen, user, name } = await openForm('13800000041');
  await user.type(name, '摄影');
  await school.fail('group/addGroup', { unheard: true });
  await user.press(screen.getByText('确定'));
  await screen.findByText(/^没有收到答复/);
  await user.press(screen.getByText('取消'));
  // The same text appears again, but now as the question asked before a second request. Cancelling
  // it has to leave the count at one.
  await user.press(screen.getByText('确定'));
  await screen.findByText(/^没有收到答复/);
  await user.press(screen.getByText('取消'));
  // Waits for open work to finish, as a request sent by mistake might otherwise be recorded only
  // after the count.
  await waitForIdle();
  expect(await created()).toHaveLength(1);

  await user.press(screen.getByText('确定'));
  await user.press(await screen.findByText('再次创建'));
  await screen.findByText(/^课程《/);
  expect(await created()).toHaveLength(2);
});
