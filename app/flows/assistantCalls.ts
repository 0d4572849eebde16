import { Platform } from 'react-native';
import { HomeActions } from '#/actions';
import { AiGlobalConfig, type Chat, chatAddress, guidanceAddress } from '#/domain/assistant';
import { readAs } from '#/domain/read';
import type { AiMenu, Course, Role } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import type { PageTokens } from '#/domain/webPages';
import { toast_info } from '#/feedback/toast';
import { buriedFront } from '#/net/analytics';
import { QMApi } from '#/net/api';
import { getAIGlobalConfig, getApiPrefix, getOpenApi } from '#/net/prefix';
import { request } from '#/net/request';
import { dispatchAsync, readState } from '#/session/session';

type Tokens = Partial<PageTokens>;

/** This service belongs to the platform, not to the school: its refusals must not sign the user out. */
async function queryAiConfig({ access_token }: Tokens) {
  const answer = await request('GET', getAIGlobalConfig(), undefined, { Authorization: `Bearer ${access_token}` });
  return answer?.code === 200 ? readAs(AiGlobalConfig, answer.data, 'the AI configuration') : undefined;
}

/** What both addresses need, or undefined at a school without an assistant. */
async function findAssistant(tokens: Tokens) {
  const page = getApiPrefix('chatApi');
  if (!page) {
    toast_info('智能助手服务异常，请返回总门户，重新选择学校加载相关服务');
    return;
  }
  return { page, tokens, aiServer: getOpenApi(), config: await queryAiConfig(tokens) };
}

/** The address of the assistant's page. */
export async function getChatuiUrl(tokens: Tokens, chat: Chat) {
  const assistant = await findAssistant(tokens);
  return assistant && chatAddress({ ...assistant, ...chat });
}

/** The address of its page for guided learning, which leads a student to the answer of a question. */
export async function getAiRobotUrl(tokens: Tokens, menus: AiMenu[], question?: string) {
  const assistant = await findAssistant(tokens);
  return assistant && guidanceAddress({ ...assistant, menus, question, doubleEncode: Platform.OS !== 'android' });
}

/** What the assistant can do in a course, for teachers or for students. */
export const queryAssistants = ({ site_id: siteId, role }: { site_id: string; role: Role }) =>
  QMApi.querySiteDynamicMenuList({ siteId, type: role === STUDENT ? 2 : 1 });

/** The same, from the store if the home of the course has already loaded it. */
export async function loadAssistantMenus({ id, site_id }: Partial<Course>, role: Role) {
  const { course, teamIntelligenceSetting } = readState(({ home }) => home);
  if (teamIntelligenceSetting.length && course.id === id) return teamIntelligenceSetting;
  const answer = site_id ? await queryAssistants({ site_id, role }) : undefined;
  return answer?.success ? (answer.data ?? []) : [];
}

/** The same, and which of it students may use. */
export async function loadAssistantAbilities(course: Partial<Course>, role: Role) {
  const { id: group_id = '', site_id = '' } = course;
  const studentAbilities = () => readState(({ home }) => home.teamAdvanceManager.robot_helper);
  const [menus] = await Promise.all([
    loadAssistantMenus(course, role),
    studentAbilities() || dispatchAsync(HomeActions.getTeamAdvanceManager({ group_id, site_id })),
  ]);
  return { menus, students: role === STUDENT ? studentAbilities() : [] };
}

const NO_QUESTION = { ask_type: '', ask_content: '', ai_answers: '' };

/** Analytics events for opening and closing the assistant. */
export const chatAiBuried = {
  open: () => buriedFront('ai-qa-open', { ask_meta: NO_QUESTION }),
  close: () => buriedFront('ai-qa-close', { ask_meta: NO_QUESTION }),
  /** `ask_meta` describes the question, and comes from the page. */
  closeGuidance: (ask_meta: unknown) => buriedFront('ai-guided-learning-close', { ask_meta }),
};
