import type { Criterion } from './evaluation';
import { type Content, type Merge, mergeEntries, mergeForm, mergeTexts } from './merging';
import type { ReflectionText } from './reflections';
import type { FeedbackForm } from './supervision';
import { findBase } from './textVersions';

/**
 * For a form whose record is stored as a whole. The returned function merges what the user has changed since the form
 * was `opened` into the latest record. Call it before each submit: the response to an earlier one may have been lost.
 */
export function createFormMerge<Form extends Content>(opened: Form, merge: Merge<Form>) {
  /** the form as the user has submitted it last, what was sent, and the record that was there before */
  let last = { form: opened, sent: opened, found: opened };
  return (form: Form, latest: Form): Form => {
    const mine = merge(last.form, form, last.sent);
    const before = findBase([last.found, last.sent], latest) === 0 ? last.found : last.sent;
    last = { form, sent: merge(before, mine, latest), found: latest };
    return last.sent;
  };
}

export const mergeReflections = mergeForm<ReflectionText>({ content: mergeTexts });

export const mergeFeedback = mergeForm<FeedbackForm>({
  supervisorAdvice: mergeTexts,
  details: mergeEntries('supervisorTemplateContentId'),
  pictures: mergeEntries('attachmentUrl'),
});

/** A reviewer's scores, with a comment on each. */
export const mergeReviews = mergeForm<{ items: Criterion[] }>({
  items: mergeEntries<Criterion>('id', { scoreDescription: mergeTexts }),
});
