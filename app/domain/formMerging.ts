import { type Content, type Merge, mergeTexts } from './merging';
import { type FeedbackForm, gradeOf, type Picture } from './supervision';
import { findBase } from './textVersions';

/**
 * For a form whose record is stored as a whole. The returned function merges what the user has changed since the form
 * was `opened` into the latest record. Call it before each submit: the response to an earlier one may have been lost.
 */
export function createRebase<Form extends Content>(opened: Form, merge: Merge<Form>) {
  /** the form as the user has submitted it last, what was sent, and the record that was there before */
  let last = { form: opened, sent: opened, found: opened };
  return (form: Form, latest: Form): Form => {
    const mine = merge(last.form, form, last.sent);
    const before = findBase([last.found, last.sent], latest) === 0 ? last.found : last.sent;
    last = { form, sent: merge(before, mine, latest), found: latest };
    return last.sent;
  };
}

/** What a user writes in a reflection. */
export type ReflectionText = { title: string; content: string };
export const mergeReflections: Merge<ReflectionText> = (before, mine, theirs) => ({
  title: mine.title === before.title ? theirs.title : mine.title,
  content: mergeTexts(before.content, mine.content, theirs.content),
});

const without = (pictures: Picture[], others: Picture[]) =>
  pictures.filter((picture) => !others.some(({ attachmentUrl }) => attachmentUrl === picture.attachmentUrl));

export const mergeFeedback: Merge<FeedbackForm> = (before, mine, theirs) => ({
  details: mine.details.map((detail) => {
    const { supervisorTemplateContentId: id, result } = detail;
    return result === gradeOf(before, id) ? { ...detail, result: gradeOf(theirs, id) ?? result } : detail;
  }),
  comprehensiveScore:
    mine.comprehensiveScore === before.comprehensiveScore ? theirs.comprehensiveScore : mine.comprehensiveScore,
  supervisorAdvice: mergeTexts(
    before.supervisorAdvice ?? '',
    mine.supervisorAdvice ?? '',
    theirs.supervisorAdvice ?? '',
  ),
  pictures: [
    ...without(theirs.pictures, without(before.pictures, mine.pictures)),
    ...without(without(mine.pictures, before.pictures), theirs.pictures),
  ],
});
