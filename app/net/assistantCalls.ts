import { Platform } from 'react-native';
import { AiGlobalConfig, type Chat, chatAddress, guidanceAddress } from '#/domain/assistant';
import { readAs } from '#/domain/read';
import type { AiMenu } from '#/domain/records';
import type { PageTokens } from '#/domain/webPages';
import { toast_info } from '#/feedback/toast';
import { buriedFront } from './analytics';
import { getAIGlobalConfig, getApiPrefix, getOpenApi } from './prefix';
import { request } from './request';

type Tokens = Partial<PageTokens>;

/** The service belongs to the platform and knows its users, but is no school's: it can't end a sign-in. */
async function queryAiConfig({ access_token }: Tokens) {
  const send = () => request('GET', getAIGlobalConfig(), undefined, { Authorization: `Bearer ${access_token}` });
  // The page opens without it, but can't answer.
  const answer = (await send()) ?? (await send());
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

const asked = { ask_type: '', ask_content: '', ai_answers: '' };

/** Reports for the school's learning records that somebody has come to the assistant, or left it. */
export const chatAiBuried = {
  open: () => buriedFront('ai-qa-open', { ask_meta: asked }),
  close: () => buriedFront('ai-qa-close', { ask_meta: asked }),
  /** `ask_meta` is what the page that asked has said of the question. */
  closeGuidance: (ask_meta: unknown) => buriedFront('ai-guided-learning-close', { ask_meta }),
};
