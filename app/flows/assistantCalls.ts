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

/** The service belongs to the platform and knows its users, but is no school's: it can't end a sign-in. */
async function queryAiConfig({ access_token }: Tokens) {
  const answer = await request('GET', getAIGlobalConfig(), undefined, { Authorization: `Bearer ${access_token}` });
  return answer?.code === 200 ? readAs(AiGlobalConfig, answer.data, 'the AI configuration') : undefined;
}

/** What both pages need; nothing at a school without an assistant. */
async function findAssistant(tokens: Tokens) {
  const page = getApiPrefix('chatApi');
  if (!page) {
    toast_info('智能助手服务异常，请返回总门户，重新选择学校加载相关服务');
    return;
  }
  return { page, tokens, aiServer: getOpenApi(), config: await queryAiConfig(tokens) };
}

/** Where the assistant is. */
export async function getChatuiUrl(tokens: Tokens, chat: Chat) {
  const assistant = await findAssistant(tokens);
  return assistant && chatAddress({ ...assistant, ...chat });
}

/** Where it leads a student to the answer of a question. */
export async function getAiRobotUrl(tokens: Tokens, menus: AiMenu[], question?: string) {
  const assistant = await findAssistant(tokens);
  return assistant && guidanceAddress({ ...assistant, menus, question, doubleEncode: Platform.OS !== 'android' });
}

/** What the assistant may do in a course, for those who teach or study there. */
export const queryAssistants = ({ site_id: siteId, role }: { site_id: string; role: Role }) =>
  QMApi.querySiteDynamicMenuList({ siteId, type: role === STUDENT ? 2 : 1 });

/** What the assistant may do in a course. Whoever comes sooner than the course's home knows that, or past it, waits for it. */
export async function menusIn({ id, site_id }: Partial<Course>, role: Role) {
  const { course, teamIntelligenceSetting } = readState(({ home }) => home);
  if (teamIntelligenceSetting.length && course.id === id) return teamIntelligenceSetting;
  const answer = site_id ? await queryAssistants({ site_id, role }) : undefined;
  return answer?.success ? (answer.data ?? []) : [];
}

/** The same, and what its students may use of that. */
export async function abilitiesIn(course: Partial<Course>, role: Role) {
  const { id: group_id = '', site_id = '' } = course;
  const switched = () => readState(({ home }) => home.teamAdvanceManager.robot_helper);
  const [menus] = await Promise.all([
    menusIn(course, role),
    switched() || dispatchAsync(HomeActions.getTeamAdvanceManager({ group_id, site_id })),
  ]);
  return { menus, students: role === STUDENT ? switched() : [] };
}

const asked = { ask_type: '', ask_content: '', ai_answers: '' };

/** Reports for the school's learning records that somebody has come to the assistant, or left it. */
export const chatAiBuried = {
  open: () => buriedFront('ai-qa-open', { ask_meta: asked }),
  close: () => buriedFront('ai-qa-close', { ask_meta: asked }),
  /** `ask_meta` is what the page that asked has said of the question. */
  closeGuidance: (ask_meta: unknown) => buriedFront('ai-guided-learning-close', { ask_meta }),
};
