/*
 * Shows the course name, the teacher and the starting time of the live class in a dialog. It reads
 * everything from the `home` state and requests nothing itself, so it follows changes to the store
 * while it is open.
 */
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { baseStyles, colors } from '#/assets/theme';
import { BUTTON_TYPE, DialogBody, DialogButton, DialogButtons, DialogCard, MainTitle, Title } from '#/components';
import { formatDate } from '#/domain/dates';
import type { RootState } from '#/state';

/**
 * Both the label of the card and its visible heading.
 */
const TITLE = '课堂信息';

/** Shows details of the live class. */
export function ClassInfoModal({ onClose }: { onClose: () => void }) {
  const { group_name = '', creator, start_time } = useSelector(({ home }: RootState) => home.liveClass);
  // `creator` is only an id, so the name is looked up among the course members. If nobody matches,
  // the line shows its caption without a name.
  const teacher = useSelector(({ home }: RootState) => home.courseMembers.find(({ user_id }) => user_id === creator));
  return (
    <DialogCard label={TITLE} onClose={onClose} minHeight={240}>
      <View style={styles.heading}>
        <MainTitle title={TITLE} style={styles.title} />
      </View>
      <DialogBody>
        <Title title={`课程名称：${group_name}`} />
        <Title title={`当前授课：${teacher?.nickname ?? ''}`} />
        <Title title={`开始上课：${formatDate(start_time, 'YYYY-MM-DD HH:mm:ss')}`} />
      </DialogBody>
      <DialogButtons style={styles.foot}>
        <DialogButton text="关闭" type={BUTTON_TYPE.GRAY} onPress={onClose} />
      </DialogButtons>
    </DialogCard>
  );
}

/**
 * `marginTop: 'auto'` keeps the buttons at the bottom when the text leaves part of the minimum
 * height free.
 */
const styles = StyleSheet.create({
  heading: { ...baseStyles.row_hc_vc, height: 48, backgroundColor: colors.BLUE },
  title: { color: colors.WHITE },
  foot: { marginTop: 'auto' },
});
