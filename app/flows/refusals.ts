import { type Content, wordsIn } from '#/domain/merging';
import { cancel, proceed, showAlertDialog } from '#/feedback/dialog';
import { toast_fail, toast_success } from '#/feedback/toast';
import type { Refused } from '#/net/answer';
import { getFriendlyMsg } from '#/net/errors';
import { copyText } from '#/platform/clipboard';
import { dropText, onSaving, refusedTexts } from './saving';
import { idOf, SILENT_REFUSAL, TOO_LONG } from './texts';

/** If the text is only too long and its page is still open, the page itself says so. */
const needsDialog = (refusal: Refused, screen?: string) =>
  refusal !== SILENT_REFUSAL && !(refusal === TOO_LONG && screen);

export async function copyWords(text: Content) {
  if (await copyText(wordsIn(text))) toast_success('已复制');
  else toast_fail('复制失败');
}

/** A text from this screen that the server refuses, for example because its note was deleted. */
export const lostText = (screen: string) =>
  refusedTexts().find((text) => text.screen === screen && text.refusal !== SILENT_REFUSAL)?.text;

const notified = new Set<string>();
/** Shows one dialog for each refused text, on any screen, in which the user can copy it. */
onSaving(() => {
  const refused = refusedTexts();
  const toNotify = refused.filter(({ refusal, screen }) => needsDialog(refusal, screen));
  for (const id of notified) if (!toNotify.some(({ place }) => idOf(place) === id)) notified.delete(id);
  for (const { place, refusal, text } of toNotify) {
    if (notified.has(idOf(place)) || !wordsIn(text)) continue;
    notified.add(idOf(place));
    const reason = getFriendlyMsg(refusal.code, refusal.message).replace(/。$/, '');
    const answers = [cancel(undefined, '关闭'), proceed('复制内容', () => void copyWords(text))];
    showAlertDialog('内容无法保存', `${reason}。您可以复制写好的内容，保存到别处。`, answers);
  }
  // With their screen closed, the user can't get back to these texts.
  for (const { place, screen } of refused) if (!screen) dropText(place);
});
