/*
 * Runs API calls of the app against the local school and compares what its sockets deliver.
 * `connect` starts the app as a user, fetches a signature and logs a new socket in with it; from
 * then on `received` gathers the messages while `receives` waits for one. The table of events acts
 * as one person and checks the messages of several. The last two tests need no socket and use
 * plain HTTP.
 */
import { WebSocket } from 'ws';
import { HomeApi, IMApi } from '#/net/api';
import { wait } from '#/platform/wait';
import { startAs } from './app';
import { school } from './school';

const sockets: WebSocket[] = [];
afterEach(() => {
  // `splice(0)` empties the list as it hands over the sockets, so the next test starts with none.
  for (const socket of sockets.splice(0)) socket.close();
});

/** A connection to the event channel, and the messages received. */
async function openSocket() {
  // Replaces just the first `http`, which turns `https` into `wss` as well.
  const socket = new WebSocket(`${school.address.replace('http', 'ws')}/im`);
  sockets.push(socket);
  const received: { event: string; body?: string }[] = [];
  socket.on('message', (data) => received.push(JSON.parse(String(data))));
  // `ws` throws on a send before the connection is open.
  await new Promise((resolve) => socket.once('open', resolve));
  const receives = async (event: string) => {
    // Looks through all messages so far, so an event that came before the call counts too. If it
    // never comes, only the time limit of the test ends the wait.
    while (!received.some((message) => message.event === event)) await wait(5);
  };
  return { received, receives, send: (message: unknown) => socket.send(JSON.stringify(message)) };
}
async function connect(phone: string) {
  await startAs(phone);
  const answer = await IMApi.querySign();
  const connection = await openSocket();
  connection.send({ login: answer?.success && answer.data });
  await connection.receives('success');
  return connection;
}

test('the event channel accepts a valid signature, and delivers to all devices of the user but to nobody else', async () => {
  const devices = [await connect('13800000011'), await connect('13800000011')];
  await school.push('13800000011', { msgCode: 20007 });
  for (const { received, receives } of devices) {
    await receives('text');
    // The comparison is exact, so a repeated message fails too. `body` is JSON within JSON, and
    // still a string here.
    expect(received).toEqual([{ event: 'success' }, { event: 'text', body: '{"msgCode":20007}' }]);
  }
  await school.im('13800000011', 'kicked');
  for (const { receives } of devices) await receives('kicked');
  await expect(school.push('13800000012', {})).rejects.toThrow('not connected');
});

test.each([
  ['a wrong signature', { userID: '1004', userSig: 'wrong' }],
  ['no signature', { userID: '1005' }],
  ['an invalid record', 'login'],
])('the event channel refuses a log-in with %s', async (_, login) => {
  const { received, receives, send } = await openSocket();
  send(null);
  send({ login });
  await receives('fail');
  expect(received).toEqual([{ event: 'fail' }]);
});

const TEACHER = '13800000001';
const ASSISTANT = '13800000002';
const OUTSIDER = '13800000003';
const STUDENT = '13800000011';
const OTHER_STUDENT = '13800000012';
const everybody = [TEACHER, ASSISTANT, STUDENT, OTHER_STUDENT];
const group_id = 'math';
const subgroup = { subgroup_groups_id: 'assigned-1', subgroup_schemas_id: 'assigned' };

test.each([
  {
    what: 'the removal of a member',
    by: TEACHER,
    act: () => HomeApi.deleteMember({ group_id, member_id: '1004' }),
    codes: [20006, 10003],
    to: everybody,
    body: { operator: { id: '1001' }, group: { id: group_id }, content: { id: '1004' } },
  },
  {
    what: 'the end of a course',
    by: TEACHER,
    act: () => HomeApi.deleteGroup({ group_id }),
    codes: [10002],
    to: everybody,
    body: { group: { id: group_id, name: '高等数学' } },
  },
  {
    what: 'a change in a sub-group',
    by: ASSISTANT,
    act: () => HomeApi.delSubgroupMember({ group_id, ...subgroup, user_id: '1004' }),
    codes: [30003],
    to: everybody,
    body: { subgroup: { id: 'assigned-1', schemas_id: 'assigned', group_id }, content: { id: '1004' } },
  },
  {
    what: 'an application to join',
    by: OUTSIDER,
    act: () => HomeApi.joinGroup({ group_id, class_id: 'math-1' }),
    codes: [10005],
    to: [TEACHER, ASSISTANT],
    body: { operator: { id: '1003' }, content: { class_id: 'math-1' } },
  },
  {
    what: 'a change in a live class with a guest',
    by: TEACHER,
    act: async () => {
      // Has to happen inside `act`: the school is reset before each test, but the table is built
      // once, as the file loads.
      await school.change('liveClasses', 'class-1', { present: ['1003'] });
      return HomeApi.switchCourseSync({ group_id, course_id: 'class-1', is_sync_resource: true });
    },
    codes: [40012],
    to: [...everybody, OUTSIDER],
    body: { content: { course_id: 'class-1' } },
  },
  {
    what: 'an invitation',
    by: TEACHER,
    act: () => HomeApi.inviteMember({ group_id, member_id: '1003', role: 4 }),
    codes: [10004],
    to: [OUTSIDER],
    body: { content: { be_join_role: 4 } },
  },
])('the event of $what reaches the people concerned, and nobody else', async ({ by, act, codes, to, body }) => {
  const people = new Map<string, Awaited<ReturnType<typeof connect>>>();
  for (const phone of [...everybody, OUTSIDER]) people.set(phone, await connect(phone));
  // Connecting started each person in turn and ended with the outsider, so the acting one has to
  // be started again.
  await startAs(by);
  expect(await act()).toMatchObject({ success: true });

  for (const [phone, { received, receives }] of people) {
    // Messages arrive in order: everything sent before has arrived by then.
    await school.im(phone, 'kicked');
    await receives('kicked');
    // Messages without a body, such as `success`, drop out here.
    const events = received.flatMap(({ body }) => (body ? [JSON.parse(body)] : []));
    // The lengths of the lists must match, while objects may hold more fields than expected. For
    // the application to join, the teacher needs exactly one message, 10005, and a student an
    // empty list. The phone number shows whose list differs.
    expect([phone, events]).toMatchObject([
      phone,
      to.includes(phone) ? codes.map((msgCode) => ({ msgCode, msgBody: body })) : [],
    ]);
  }
});

test('the logo of a school accepts nothing but a colour in its address', async () => {
  const logo = (name: string) => fetch(`${school.address}/static/logo/${encodeURIComponent(name)}.svg`);
  expect(await (await logo('40A9FF')).text()).toContain('fill="#40A9FF"');
  // Unescaped, the quote in this name would end the `fill` attribute.
  const answer = await logo('"/><script>alert(1)</script>');
  expect([answer.status, await answer.text()]).toEqual([404, '']);
});

test('an incomplete form gets an error response', async () => {
  await startAs(TEACHER);
  // The body breaks off after `138`, without the closing `--x--`.
  const answer = await fetch(`${school.address}/api/jw-platform/user/freeRegister`, {
    method: 'POST',
    headers: { 'content-type': 'multipart/form-data; boundary=x' },
    body: '--x\r\ncontent-disposition: form-data; name="phone"\r\n\r\n138',
  });
  // The error is in the JSON; the HTTP status stays 200.
  expect([answer.status, await answer.json()]).toMatchObject([200, { code: 400 }]);
});
