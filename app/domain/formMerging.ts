import { type Content, type Merge, mergeFields, mergeTexts } from './merging';
import type { ReflectionText } from './reflections';
import { type FeedbackForm, gradeOf, type Picture } from './supervision';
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

/** Merges the texts with these names; in other fields `mine` wins if both have changed them. */
const mergeForm =
  <Form extends object>(...texts: (keyof Form & string)[]): Merge<Form> =>
  (before, mine, theirs) =>
    mergeFields(before, mine, theirs, (name, was, my, their) =>
      texts.some((text) => text === name) ? mergeTexts(String(was ?? ''), String(my ?? ''), String(their ?? '')) : my,
    );

export const mergeReflections = mergeForm<ReflectionText>('content');

const without = (pictures: Picture[], others: Picture[]) =>
  pictures.filter((picture) => !others.some(({ attachmentUrl }) => attachmentUrl === picture.attachmentUrl));

/** Grades and pictures are merged one by one. */
export const mergeFeedback: Merge<FeedbackForm> = (before, mine, theirs) => ({
  ...mergeForm<FeedbackForm>('supervisorAdvice')(before, mine, theirs),
  details: mine.details.map((detail) => {
    const { supervisorTemplateContentId: id, result } = detail;
    return result === gradeOf(before, id) ? { ...detail, result: gradeOf(theirs, id) ?? result } : detail;
  }),
  pictures: [
    ...without(theirs.pictures, without(before.pictures, mine.pictures)),
    ...without(without(mine.pictures, before.pictures), theirs.pictures),
  ],
});
