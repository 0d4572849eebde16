import { readRecord } from './json';
import { number, type Read, record, text } from './read';
import type { PageTokens } from './webPages';

/** How the maker's AI service is used. */
export const AiGlobalConfig = record(
  {},
  {
    ov_ai_token: text,
    /** JSON */
    ov_ai_app_config: text,
  },
);
export type AiGlobalConfig = Read<typeof AiGlobalConfig>;

const AppConfig = record({}, { chat_ai: record({}, { learn_limit: number }) });
export const getAiConfig = ({ ov_ai_app_config }: AiGlobalConfig) => AppConfig(readRecord(ov_ai_app_config)) ?? {};

/** A part of the assistant that is on or off, for a course or somebody, and for a course's students. */
type Menu = { menuCode: string; status?: number; stuStatus?: number };
const CONVERSATION = 'GN001';
const STUDY_SCENES = 'GN002';
const ON = 1;

const isOn = (menus: Menu[], code: string) => menus.find(({ menuCode }) => menuCode === code)?.status === ON;
/** Where students have switches of their own, both have to be on. */
const isOnFor = (students: Menu[], code: string) =>
  !students.length || students.find(({ menuCode }) => menuCode === code)?.stuStatus === ON;

/** The page takes most of its fields as they are, and can't do without any. */
const pageWith = (page: string, fields: Record<string, string | number | boolean | undefined>) =>
  `${page}?${Object.entries(fields)
    .map(([name, value]) => `${name}=${value ?? ''}`)
    .join('&')}`;

/** What every page of the assistant is told. Without a `config` it can do little else. */
type Given = { page: string; tokens: Partial<PageTokens>; aiServer: string; config?: AiGlobalConfig; menus: Menu[] };
const user = (robotId: string, { refresh_token, access_token }: Given['tokens']) => ({
  robotId,
  sessionId: refresh_token,
  ovBearer: access_token,
});

export const GENERAL_ROBOT = '8';
export const GUIDING_ROBOT = '6';

export type Chat = { menus: Menu[]; students?: Menu[]; robotId?: string; courseName?: string };

export function chatAddress({ page, tokens, aiServer, config, ...chat }: Given & Chat) {
  const { menus, students = [], robotId = GENERAL_ROBOT, courseName = '' } = chat;
  const signedIn = user(robotId, tokens);
  if (!config) return pageWith(page, signedIn);
  return pageWith(page, {
    ...signedIn,
    courseName: encodeURIComponent(courseName),
    aiServer,
    aiBearer: config.ov_ai_token,
    hasOtherAssitant: isOn(menus, STUDY_SCENES) && isOnFor(students, STUDY_SCENES),
    hasConversationAssistant: isOn(menus, CONVERSATION) && isOnFor(students, CONVERSATION),
  });
}

const LIMIT = 10;
type Guidance = { question?: string; doubleEncode: boolean };

/** The page that leads somebody to the answer of a question. */
export function guidanceAddress(given: Given & Guidance) {
  const { page, tokens, aiServer, config, menus, question = '', doubleEncode } = given;
  const signedIn = user(GUIDING_ROBOT, tokens);
  if (!config) return pageWith(page, signedIn);
  const limit = getAiConfig(config).chat_ai?.learn_limit ?? LIMIT;
  return pageWith(page, {
    ...signedIn,
    courseName: encodeURIComponent('智能引导助手'),
    currentScene: 8,
    dialogue: limit,
    conversationLimit: limit,
    aiServer,
    aiBearer: config.ov_ai_token,
    questionToString: encodeURIComponent(question),
    hasOtherAssitant: isOn(menus, STUDY_SCENES),
    hasConversationAssistant: isOn(menus, CONVERSATION),
    doubleEncode,
  });
}
