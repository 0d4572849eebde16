import { useState } from 'react';
import { CustomTextArea, DialogBody, DialogButton, DialogButtons, DialogCard } from '#/components';
import { t } from '#/i18n/t';

const texts =
  'home:renderContent.ReviewSpace.sub_page.courseReviewDetail.sub_page.reviewCourse.renderContent.ReviewCourse.render.ReviewDescModal.render';

type ReviewDescModalProps = { text?: string; onClose: () => void; onSubmit: (text: string) => void };

/** What the reviewer has to say of a score. */
export function ReviewDescModal({ text = '', onClose, onSubmit }: ReviewDescModalProps) {
  const [typed, setTyped] = useState(text);
  const confirm = () => {
    onSubmit(typed);
    onClose();
  };
  return (
    <DialogCard title={t(`${texts}.title`)} cross={false} onClose={onClose}>
      <DialogBody>
        <CustomTextArea value={typed} placeholder={t(`${texts}.placeholder`)} onChangeText={setTyped} />
      </DialogBody>
      <DialogButtons>
        <DialogButton quiet text={t(`${texts}.btn1`)} onPress={onClose} />
        <DialogButton text={t(`${texts}.btn2`)} onPress={confirm} />
      </DialogButtons>
    </DialogCard>
  );
}
