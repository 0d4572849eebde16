/*
 * Edits a comment as a local draft and hands it to the caller on confirmation; cancelling drops
 * it.
 */
import { useState } from 'react';
import { CustomTextArea, ModalCard } from '#/components';
import { t } from '#/i18n/t';

const texts =
  'home:renderContent.ReviewSpace.sub_page.courseReviewDetail.sub_page.reviewCourse.renderContent.ReviewCourse.render.ReviewDescModal.render';

type ReviewDescModalProps = { text?: string; onClose: () => void; onSubmit: (text: string) => void };

/** Edits the reviewer's comment on a score. */
export function ReviewDescModal({ text = '', onClose, onSubmit }: ReviewDescModalProps) {
  // The text prop is read on mounting only. ReviewCourse removes the modal after each edit, so the
  // next criterion starts with its own comment.
  const [typed, setTyped] = useState(text);
  const confirm = () => {
    // An emptied comment is passed on as an empty string, which marksOf treats like a missing one.
    onSubmit(typed);
    onClose();
  };
  return (
    <ModalCard
      title={t(`${texts}.title`)}
      submitText={t(`${texts}.btn2`)}
      isUnsaved={typed !== text}
      onCancel={onClose}
      onSubmit={confirm}
      bodyStyle={{ padding: 16, paddingBottom: 8 }}
    >
      <CustomTextArea value={typed} placeholder={t(`${texts}.placeholder`)} onChangeText={setTyped} />
    </ModalCard>
  );
}
