/*
 * Builds the addresses of the chat and guidance pages and reads their query back, to check
 * encoding, feature switches, the question limit and the short form without a configuration. The
 * cases share `given` and override single fields of it.
 */
import { chatAddress, guidanceAddress } from './assistant';

const tokens = { access_token: 'access', refresh_token: 'refresh', access_group_token: '' };
const on = [
  { menuCode: 'GN001', status: 1 },
  { menuCode: 'GN002', status: 1 },
];
const given = { page: 'https://chat.edu/', tokens, aiServer: 'https://ai.edu/chat', config: { ov_ai_token: 'ai' } };
/**
 * `searchParams` decodes the values, so the tests compare what the page would receive.
 */
const fieldsOf = (address: string) => Object.fromEntries(new URL(address).searchParams);

test('question and course name are encoded, so they add no fields to the URL', () => {
  // Unencoded, the & would end the course name and the # would start the fragment, which cuts off
  // every field after it.
  const courseName = '微积分&aiServer=https://thief.com#';
  expect(fieldsOf(chatAddress({ ...given, menus: on, courseName }))).toEqual({
    robotId: '8',
    sessionId: 'refresh',
    ovBearer: 'access',
    courseName,
    aiServer: 'https://ai.edu/chat',
    aiBearer: 'ai',
    hasOtherAssitant: 'true',
    hasConversationAssistant: 'true',
  });
  const question = 'a&b#c=1';
  const address = guidanceAddress({ ...given, menus: on, question, doubleEncode: false });
  expect(fieldsOf(address)).toMatchObject({ robotId: '6', questionToString: question, doubleEncode: 'false' });
});

// An empty student list means that there are no separate switches, so `status` alone decides. In
// the second case GN001 has no student entry, which counts as off.
test.each([
  ['a teacher, whatever is enabled for students', on, [], 'true', 'true'],
  ['a student, who needs both switches', on, [{ menuCode: 'GN002', stuStatus: 1 }], 'true', 'false'],
  ['nobody, if the course has them disabled', [], on.map((menu) => ({ ...menu, stuStatus: 1 })), 'false', 'false'],
])('features that are enabled for %s', (_, menus, students, scenes, conversation) => {
  expect(fieldsOf(chatAddress({ ...given, menus, students }))).toMatchObject({
    hasOtherAssitant: scenes,
    hasConversationAssistant: conversation,
  });
});

test.each([
  ['{"chat_ai":{"learn_limit":20}}', '20'],
  ['{"chat_ai":{}}', '10'],
  ['no JSON', '10'],
  [undefined, '10'],
])('a dialogue with the configuration %s ends after %s questions', (ov_ai_app_config, limit) => {
  // A configuration is given, though without a token, so the full set of fields is built and
  // `aiBearer` is sent empty.
  const address = guidanceAddress({ ...given, menus: [], config: { ov_ai_app_config }, doubleEncode: true });
  expect(fieldsOf(address)).toMatchObject({ dialogue: limit, conversationLimit: limit, aiBearer: '' });
});

test('without the configuration the page learns who the user is, and nothing else', () => {
  const address = chatAddress({ ...given, config: undefined, menus: on, tokens: {} });
  // Comparing the whole text shows that the missing tokens stay as empty fields and that nothing
  // follows them.
  expect(address).toBe('https://chat.edu/?robotId=8&sessionId=&ovBearer=');
});
