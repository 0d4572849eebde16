import { verifyNameIsMobile } from '#/domain/validate';
import { ensure } from '#/feedback/checks';
import { cancel, proceed, showAlertDialog } from '#/feedback/dialog';
import { toast_fail } from '#/feedback/toast';
import { sendEncrypted } from '../fieldKeys';
import { checkChangeMobile } from '../userCalls';

const isAccepted = (consequence: string) =>
  new Promise<boolean | undefined>((resolve) => {
    const actions = [cancel(() => resolve(false)), proceed('继续', () => resolve(true))];
    showAlertDialog('提示：', consequence, actions, false, () => resolve(undefined));
  });

/**
 * Whether the account may get a phone number: the school decides, and where that has consequences also the user. Nothing
 * comes back when one of them gave no answer.
 */
export async function mayHavePhone(phone: string) {
  if (!ensure(phone !== '', '请输入手机号') || !ensure(verifyNameIsMobile(phone), '请您输入正确的手机号!'))
    return false;
  const answer = await sendEncrypted({ phone }, checkChangeMobile);
  if (!answer?.success) return answer?.success;
  const { status, msg } = answer.data;
  if (!status) toast_fail(msg ?? '');
  return status && msg ? isAccepted(msg) : status;
}
