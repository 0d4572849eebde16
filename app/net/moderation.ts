import { toast_fail } from '#/feedback/toast';
import { SystemApi } from './api';

/**
 * Has the server check a text for sensitive content. If there is any, a toast says so, and `correct` gets the filtered
 * text.
 */
export async function passesModeration(content: string, label: string, correct: (filtered: string) => void) {
  const answer = await SystemApi.validText({ content });
  if (!answer?.success) {
    toast_fail(`暂时无法检查${label}，请稍后重试`);
    return false;
  }
  const { is_green, filtered_content } = answer.data;
  if (is_green) return true;
  if (filtered_content) correct(filtered_content);
  toast_fail(`${label}中含有敏感信息，无法提交。`);
  return false;
}
