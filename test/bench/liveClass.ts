/*
 * Measures how smoothly two real screens, a teacher's and a student's, run while a whole class is
 * active. The other students have no browser: they are added to the school's records in memory and
 * act by requests, plus one WebSocket each. The teacher's page opens each activity first, since
 * the simulated students need a running one to answer. Then their actions are spread over ten
 * seconds while both pages are timed.
 */
import type { Page } from '@playwright/test';
import { WebSocket } from 'ws';
import { paths } from '../../school/prefixes';
import { newAccount } from '../../school/records/accounts';
import { deviceOf, type Server } from '../devices';
import { enterCourse } from '../journeys/steps';
import { slowFrame, start } from './teacher';

type Student = ReturnType<typeof enrol>;

const DURATION_MS = 10_000;
const MAX_PLACES = 10;
const group_id = 'math';
const liveClass = { group_id, course_id: 'class-1' };
const inner = paths.baseApi_inner;

/** Adds a student to the course, who is simulated by plain requests. */
function enrol(server: Server) {
  // These are the running server's own lists, so a new student can act at once. The length grows
  // with each push, which keeps names distinct: with 40 accounts the next are 学生40 and 学生41.
  const { accounts, members } = server.school;
  const name = `学生${accounts.length}`;
  const account = newAccount(accounts.length, { loginName: name, nickname: name, realname: name });
  accounts.push(account);
  members.push({ group_id, user_id: account.authorId, role: 1, class_id: 'math-1' });

  return {
    ...deviceOf(server, account),
    // Logs in as soon as the socket opens, and doesn't wait for that. The socket then stays open,
    // so the student keeps receiving messages during the later measurements.
    listen(login: object) {
      const socket = new WebSocket(`ws://localhost:${server.port}/im`);
      socket.once('open', () => socket.send(JSON.stringify({ login })));
    },
  };
}

/**
 * The answer to the first request is the login that the socket sends, so it has to come first.
 */
async function join({ get, send, listen }: Student) {
  listen(await get(`${paths.baseApi_IM}message/tim/usersig`));
  await get(`${inner}course/getOpenCourse`, { group_id, is_in_course: 1 });
  await send('POST', `${inner}course/joinCourse`, { ...liveClass, is_observers: false });
}
async function checkIn({ get, send }: Student) {
  // Takes the first open check-in. Without one this throws, so the teacher must have started it
  // before.
  const [{ id: register_id }] = await get(`${inner}register/signing`, liveClass);
  await send('POST', `${inner}register/sign`, { register_id, check_type: '1' });
}
async function raiseHand({ get, send }: Student) {
  // The id exists only while the teacher has hand raising open.
  const { ongoing_raise_hand } = await get(`${inner}course/raise_hand/one/ongoing`, liveClass);
  await send('POST', `${inner}course/student/start/raise_hand`, { ...liveClass, raise_hand_id: ongoing_raise_hand.id });
}

/**
 * If several buttons match, the last one in the page is pressed.
 */
const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name }).last().click();

async function enterClass(page: Page, phone: string) {
  await start(page, phone);
  await enterCourse(page);
  await press(page, '进入课堂');
  await page.getByRole('heading', { name: '课堂测验' }).waitFor();
}

/**
 * Milliseconds for a slow frame on the screens of a teacher and of one student, while the other students join the class,
 * check in, raise their hands and compete to answer. Each of these takes ten seconds.
 */
export async function measureClass(server: Server, teacher: Page, student: Page, count: number) {
  // `count` includes the student with a real screen: 100 means 99 simulated ones.
  const others = Array.from({ length: count - 1 }, () => enrol(server));
  const frames: { [what: string]: number } = {};
  // Has each simulated student act once, and stores the slow frame of both pages under the name of
  // the activity. If one action fails, the whole measurement fails.
  const measure = async (what: string, act: (other: Student) => Promise<unknown>) => {
    const acts = others.map(async (other, index) => {
      // Spreads the starts evenly: with 100 others, number 25 begins after 2,500 ms and the last
      // after 9,900 ms.
      await new Promise((resolve) => setTimeout(resolve, (DURATION_MS * index) / others.length));
      await act(other);
    });
    // Started without waiting, so that the frames are timed while the students act. Awaiting it
    // here would time the end of the activity only.
    const slow = Promise.all([teacher, student].map((page) => slowFrame(page, { scrolls: false, time: DURATION_MS })));
    await Promise.all(acts);
    // The results come in the order of the pages, teacher first, and go straight into their
    // entries. A missing one becomes 0.
    [frames[`teacher: ${what}`] = 0, frames[`student: ${what}`] = 0] = await slow;
  };

  await Promise.all([enterClass(teacher, '13800000001'), enterClass(student, '13800000011')]);
  await measure('joining', join);

  await press(teacher, /签到$/);
  await teacher.getByText('开启').click();
  await press(teacher, '确定');
  await teacher.getByText('签到详情').click();
  await measure('signing in', checkIn);
  await press(teacher, '结束签到');
  await press(teacher, '确定');
  // The check-in must be off the screen before going back, so that the next activity starts from
  // the class.
  await teacher.getByText('签到详情').waitFor({ state: 'hidden' });
  await teacher.goBack();

  await press(teacher, /举手$/);
  await measure('raising hands', raiseHand);
  await press(teacher, '停止举手');
  await teacher.getByText('开始举手').waitFor();
  await teacher.goBack();

  await press(teacher, /抢一抢$/);
  // Presses nine times, for 1 to 9, which brings a number that starts at one up to MAX_PLACES.
  for (let places = 1; places < MAX_PLACES; places++) await press(teacher, '增加');
  await press(teacher, '开始抢答');
  await student.getByText('参与抢答', { exact: true }).waitFor();
  // Read only once the student's page offers to take part: by then the school has the new rush,
  // and it is the last in the list.
  const rush_id = server.school.rushes.at(-1)?.id;
  const rush = ({ send }: Student) =>
    send('POST', `${inner}course/studentRushAnswer`, { ...liveClass, rush_id, rush_type: 1 });
  // Most of them are refused because all places are taken.
  await measure('rushing', (other) => rush(other).catch(() => undefined));
  return frames;
}
