import { verifyNameIsMobile } from '#/domain/validate';
import { ensure } from '#/feedback/checks';
import { askChoice, cancelButton, confirmButton } from '#/feedback/dialog';
import { toast_fail } from '#/feedback/toast';
import { QMApi } from '#/net/api';
import { sendEncrypted } from '../fieldKeys';

const confirmConsequence = (consequence: string) =>
  askChoice('提示：', consequence, [
    [cancelButton(), false],
    [confirmButton('继续'), true],
  ]);

/**
 * Whether the account can get this phone number. The server decides, and if that has consequences, the user has to
 * accept them. Returns undefined without an answer.
 */
export async function mayHavePhone(phone: string) {
  if (!ensure(phone !== '', '请输入手机号') || !ensure(verifyNameIsMobile(phone), '请您输入正确的手机号!'))
    return false;
  const answer = await sendEncrypted({ phone }, QMApi.checkChangeMobile);
  if (!answer?.success) return answer?.success;
  const { status, msg } = answer.data;
  if (!status) toast_fail(msg ?? '');
  return status && msg ? confirmConsequence(msg) : status;
}
