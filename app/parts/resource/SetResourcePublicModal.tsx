/*
 * Offers two commands for the whole course and a checkbox for new resources, and has each of them
 * confirmed before anything changes. It sends nothing itself: the confirmed choice goes to the
 * callbacks in the props. The checkbox has no state of its own, so it changes once the parent
 * passes an updated `course`.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CheckCircleItem, CustomPressable, DialogCard, LineSeparator, Popover, Title } from '#/components';
import type { Course } from '#/domain/records';
import { cancelButton, confirmButton, showAlertDialog } from '#/feedback/dialog';

const showAll = `1.是否确定将课程内所有资源设置学生可见？
2.请注意：作业/测练资源必须发布任务后学生才能查看与参与，无法设置学生可见。`;
const hideAll = '是否确定将课程内所有资源取消学生可见？';
const showNew = `1.勾选【新增资源默认公开】之后，新增资源默认设置为学生可见。
2.取消勾选【新增资源默认公开】之后，新增资源默认设置为学生不可见。`;

type SetResourcePublicModalProps = {
  course: Partial<Course>;
  onAllPublicChange: (isPublic: boolean) => void;
  onAutoPublicChange: (isPublic: boolean) => void;
  onClose: () => void;
};

/** Makes all resources of a course visible to students or hides them, and sets the default for new ones. */
export function SetResourcePublicModal({
  course,
  onAllPublicChange,
  onAutoPublicChange,
  onClose,
}: SetResourcePublicModalProps) {
  // A missing field counts as off, so the checkbox is then empty and tapping it asks for `true`.
  const isAuto = course.is_resource_auto_public === true;
  // Neither `onClose` nor `change` runs until the user confirms; `cancelButton()` gets no
  // callback, so cancelling leaves this dialog open.
  const confirm = (question: string, change: () => void) =>
    showAlertDialog('请确认', question, [
      confirmButton('确定', () => {
        // Closes first, so that this dialog is gone before the change starts its own feedback.
        onClose();
        change();
      }),
      cancelButton(),
    ]);
  const choice = (text: string, question: string, isPublic: boolean) => (
    <>
      <CustomPressable style={styles.choice} onPress={() => confirm(question, () => onAllPublicChange(isPublic))}>
        <Title title={text} style={styles.word} />
      </CustomPressable>
      <LineSeparator />
    </>
  );
  return (
    <DialogCard onClose={onClose} label="公开设置">
      {choice('公开所有资源', showAll, true)}
      {choice('取消所有公开', hideAll, false)}
      <View style={styles.row}>
        <CheckCircleItem
          isCircle={false}
          checked={isAuto}
          onPress={() => confirm(showNew, () => onAutoPublicChange(!isAuto))}
        >
          <Title title="新增资源默认公开" />
        </CheckCircleItem>
        <Popover text={showNew} style={styles.explanation} aria-label="说明">
          <AppIcon.info size={sizes.BigIcon} color={colors.MIDDLEBLACK} />
        </Popover>
      </View>
    </DialogCard>
  );
}

const styles = StyleSheet.create({
  choice: { ...baseStyles.row_hc_vc, height: 48 },
  word: { fontSize: sizes.MainTitleFont, color: colors.BLUE },
  row: { ...baseStyles.row_hsb_vc, minHeight: 52, paddingHorizontal: 16 },
  explanation: { textAlign: 'left' },
});
