/*
 * Shows the options of a message list in a dialog: the unread filter and the actions for all
 * messages. It keeps no state, as the parent owns both the visibility and the filter and gets each
 * press through a callback. Choosing an action doesn't close the dialog from here; that is up to
 * the parent's handler.
 */
import { StyleSheet } from 'react-native';
import type { MessageKind } from '#/actions/message';
import { colors, sizes } from '#/assets/theme';
import { CheckCircleItem, Desc, DialogCard, LineSeparator, SettingItem, Title } from '#/components';
import { t } from '#/i18n/t';

const texts = 'message:sub_page.msgContent.render.MsgOperationModal.render';

/**
 * `onChangeUnread` takes the new value of the filter, not a signal to toggle it. `onReadAll` and
 * `onDeleteAll` are called without a question here, so the caller has to ask for confirmation.
 */
type MsgOperationModalProps = {
  open: boolean;
  hide: () => void;
  noticeType: MessageKind;
  onlyUnread: boolean;
  onChangeUnread: (onlyUnread: boolean) => void;
  onReadAll: () => void;
  onDeleteAll: () => void;
};

/** The options of a message list: a filter, and the actions for all messages. */
export function MsgOperationModal({
  open,
  hide,
  noticeType,
  onlyUnread,
  onChangeUnread,
  ...actions
}: MsgOperationModalProps) {
  // Changes two things: the wording of the filter, and whether the row that marks all as read is
  // present.
  const isTodo = noticeType === 'todo';
  return (
    <DialogCard open={open} onClose={hide} title={t(`${texts}.text1`)}>
      <Desc text={t(`${texts}.text2`)} style={styles.note} />
      <CheckCircleItem
        checked={onlyUnread}
        isCircle={false}
        left={false}
        size={sizes.BigIcon}
        style={styles.filter}
        onPress={onChangeUnread}
      >
        <Title title={t(`${texts}.${isTodo ? 'text3' : 'text4'}`)} />
      </CheckCircleItem>
      <LineSeparator />
      {/* To-dos that are marked as read could no longer be answered. */}
      {!isTodo && (
        <SettingItem title={t(`${texts}.text5`)} isBold={false} style={styles.row} onPress={actions.onReadAll} />
      )}
      <SettingItem
        title={t(`${texts}.text6`)}
        isBold={false}
        last
        style={styles.row}
        textStyle={styles.danger}
        onPress={actions.onDeleteAll}
      />
    </DialogCard>
  );
}

/**
 * The filter and the rows share a horizontal padding of 16, which keeps their texts aligned;
 * change both together.
 */
const styles = StyleSheet.create({
  note: { paddingVertical: 8, textAlign: 'center', backgroundColor: colors.LIGHTGRAY },
  filter: { height: 48, paddingHorizontal: 16 },
  row: { paddingHorizontal: 16 },
  danger: { color: colors.RED },
});
