import { toast_fail } from '#/feedback/toast';
import type { Answer } from '#/net/answer';

/** The platform's requests say nothing of a refusal by themselves. */
export async function told<Data>(asked: Promise<Answer<Data>>) {
  const answer = await asked;
  if (answer && !answer.success) toast_fail(answer.message);
  return answer;
}
