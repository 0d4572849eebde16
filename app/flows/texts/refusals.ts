import { type Content, plainTextOf } from '#/domain/merging';
import { cancelButton, confirmButton, showAlertDialog } from '#/feedback/dialog';
import { toast_fail, toast_success } from '#/feedback/toast';
import { getFriendlyMsg } from '#/net/errors';
import type { RefusedResponse } from '#/net/response';
import { copyText } from '#/platform/clipboard';
import { discardDraft, onSaveStateChange, refusedTexts } from './saving';
import { idOf, SILENT_REFUSAL, TOO_LONG } from './texts';

/** If the text is only too long and its page is still open, the page itself says so. */
const needsDialog = (refusal: RefusedResponse, screen?: string) =>
  refusal !== SILENT_REFUSAL && !(refusal === TOO_LONG && screen);

export async function copyPlainText(text: Content) {
  if (await copyText(plainTextOf(text))) toast_success('已复制');
  else toast_fail('复制失败');
}

/** A text from this screen that the server refuses, for example because its note was deleted. */
export const refusedText = (screen: string) =>
  refusedTexts().find((text) => text.screen === screen && text.refusal !== SILENT_REFUSAL)?.text;

const notified = new Set<string>();
/** Shows one dialog for each refused text, on any screen, in which the user can copy it. */
onSaveStateChange(() => {
  const refused = refusedTexts();
  const toNotify = refused.filter(({ refusal, screen }) => needsDialog(refusal, screen));
  for (const id of notified) if (!toNotify.some(({ place }) => idOf(place) === id)) notified.delete(id);
  for (const { place, refusal, text } of toNotify) {
    if (notified.has(idOf(place)) || !plainTextOf(text)) continue;
    notified.add(idOf(place));
    // The course platform, which has the forms, writes its reasons for users.
    const words = place.kind === 'form' ? refusal.message : getFriendlyMsg(refusal.code, refusal.message);
    const reason = words.replace(/。$/, '');
    const answers = [cancelButton(undefined, '关闭'), confirmButton('复制内容', () => void copyPlainText(text))];
    showAlertDialog('内容无法保存', `${reason}。您可以复制写好的内容，保存到别处。`, answers);
  }
  // With their screen closed, the user can't get back to these texts, except to a form whose time is extended.
  for (const { place, screen, refusal } of refused)
    if (!screen && (place.kind !== 'form' || refusal === SILENT_REFUSAL)) discardDraft(place);
});
