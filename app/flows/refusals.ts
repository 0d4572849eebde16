import { type Content, wordsIn } from '#/domain/merging';
import { cancel, proceed, showAlertDialog } from '#/feedback/dialog';
import { toast_fail, toast_success } from '#/feedback/toast';
import type { Refused } from '#/net/answer';
import { getFriendlyMsg } from '#/net/errors';
import { copyText } from '#/platform/clipboard';
import { dropText, onSaving, refusedTexts } from './saving';
import { idOf, REFUSED, TOO_LONG } from './texts';

/** Whoever is still at it reads on the page what can be mended. */
const hasToBeTold = (refusal: Refused, screen?: string) => refusal !== REFUSED && !(refusal === TOO_LONG && screen);

export async function copyWords(text: Content) {
  if (await copyText(wordsIn(text))) toast_success('已复制');
  else toast_fail('复制失败');
}

/** What was written on this screen and can't be stored, because the note was deleted, say. */
export const lostText = (screen: string) =>
  refusedTexts().find((text) => text.screen === screen && text.refusal !== REFUSED)?.text;

const told = new Set<string>();
/** Tells the writer of such a text once, wherever they are, and gives them their words. */
onSaving(() => {
  const refused = refusedTexts();
  const lost = refused.filter(({ refusal, screen }) => hasToBeTold(refusal, screen));
  for (const id of told) if (!lost.some(({ place }) => idOf(place) === id)) told.delete(id);
  for (const { place, refusal, text } of lost) {
    if (told.has(idOf(place)) || !wordsIn(text)) continue;
    told.add(idOf(place));
    const reason = getFriendlyMsg(refusal.code, refusal.message).replace(/。$/, '');
    const answers = [cancel(undefined, '关闭'), proceed('复制内容', () => void copyWords(text))];
    showAlertDialog('内容无法保存', `${reason}。您可以复制写好的内容，保存到别处。`, answers);
  }
  // Nobody can come back to these.
  for (const { place, screen } of refused) if (!screen) dropText(place);
});
