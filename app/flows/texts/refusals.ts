import { type Content, plainTextOf } from '#/domain/merging';
import { getFriendlyMsg } from '#/net/errors';
import type { RefusedResponse } from '#/net/response';
import { copyWithToast, offerLostText } from '../open';
import { discardDraft, onSaveStateChange, refusedTexts } from './saving';
import { idOf, SILENT_REFUSAL, TOO_LONG } from './texts';

/** If the text is only too long and its page is still open, the page itself says so. */
const needsDialog = (refusal: RefusedResponse, screen?: string) =>
  refusal !== SILENT_REFUSAL && !(refusal === TOO_LONG && screen);

export const copyPlainText = (text: Content) => copyWithToast(plainTextOf(text), '已复制');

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
    const reason = place.kind === 'form' ? refusal.message : getFriendlyMsg(refusal.code, refusal.message);
    offerLostText(reason, plainTextOf(text));
  }
  // With their screen closed, the user can't get back to these texts, except to a form whose time is extended.
  for (const { place, screen, refusal } of refused)
    if (!screen && (place.kind !== 'form' || refusal === SILENT_REFUSAL)) discardDraft(place);
});
