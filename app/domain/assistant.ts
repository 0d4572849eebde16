import { parseJson } from './json';
import { number, type Read, record, text } from './read';
import type { PageTokens } from './webPages';

/** Token and settings of the AI service. */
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
export const getAiConfig = ({ ov_ai_app_config }: AiGlobalConfig) => AppConfig(parseJson(ov_ai_app_config)) ?? {};

/**
 * A feature of the assistant that can be switched on and off: `status` for a course or user, `stuStatus` for a course's
 * students.
 */
type Menu = { menuCode: string; status?: number; stuStatus?: number };
const CONVERSATION = 'GN001';
const STUDY_SCENES = 'GN002';
const ON = 1;

const isOn = (menus: Menu[], code: string) => menus.find(({ menuCode }) => menuCode === code)?.status === ON;
/** Where students have switches of their own, both have to be on. */
const isOnFor = (students: Menu[], code: string) =>
  !students.length || students.find(({ menuCode }) => menuCode === code)?.stuStatus === ON;

/**
 * Adds a query without encoding it, since the page reads most fields as they are. Missing values are sent as empty
 * ones, because the page needs every field.
 */
const pageUrl = (page: string, fields: Record<string, string | number | boolean | undefined>) =>
  `${page}?${Object.entries(fields)
    .map(([name, value]) => `${name}=${value ?? ''}`)
    .join('&')}`;

/** What every page of the assistant needs. Without `config` it only learns who the user is. */
type AssistantContext = {
  page: string;
  tokens: Partial<PageTokens>;
  aiServer: string;
  config?: AiGlobalConfig;
  menus: Menu[];
};
const userFields = (robotId: string, { refresh_token, access_token }: AssistantContext['tokens']) => ({
  robotId,
  sessionId: refresh_token,
  ovBearer: access_token,
});

export const GENERAL_ROBOT = '8';
export const GUIDING_ROBOT = '6';

export type Chat = { menus: Menu[]; students?: Menu[]; robotId?: string; courseName?: string };

export function chatAddress({ page, tokens, aiServer, config, ...chat }: AssistantContext & Chat) {
  const { menus, students = [], robotId = GENERAL_ROBOT, courseName = '' } = chat;
  const signedIn = userFields(robotId, tokens);
  if (!config) return pageUrl(page, signedIn);
  return pageUrl(page, {
    ...signedIn,
    courseName: encodeURIComponent(courseName),
    aiServer,
    aiBearer: config.ov_ai_token,
    hasOtherAssitant: isOn(menus, STUDY_SCENES) && isOnFor(students, STUDY_SCENES),
    hasConversationAssistant: isOn(menus, CONVERSATION) && isOnFor(students, CONVERSATION),
  });
}

const DEFAULT_QUESTION_LIMIT = 10;
type Guidance = { question?: string; doubleEncode: boolean };

/** The page that guides a student to the answer instead of giving it. */
export function guidanceAddress(given: AssistantContext & Guidance) {
  const { page, tokens, aiServer, config, menus, question = '', doubleEncode } = given;
  const signedIn = userFields(GUIDING_ROBOT, tokens);
  if (!config) return pageUrl(page, signedIn);
  const limit = getAiConfig(config).chat_ai?.learn_limit ?? DEFAULT_QUESTION_LIMIT;
  return pageUrl(page, {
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
