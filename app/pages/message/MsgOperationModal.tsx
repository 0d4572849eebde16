import { StyleSheet, useWindowDimensions, View } from 'react-native';
import type { MessageKind } from '#/actions/message';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CheckCircleItem, Desc, IconButton, Layer, LineSeparator, MainTitle, SettingItem, Title } from '#/components';
import { t } from '#/i18n/t';

const texts = 'message:sub_page.msgContent.render.MsgOperationModal.render';

type MsgOperationModalProps = {
  open: boolean;
  hide: () => void;
  noticeType: MessageKind;
  onlyUnread: boolean;
  onChangeUnread: (onlyUnread: boolean) => void;
  onReadAll: () => void;
  onDeleteAll: () => void;
};

/** What a list of messages shows, and what can be done with all of them. */
export function MsgOperationModal({
  open,
  hide,
  noticeType,
  onlyUnread,
  onChangeUnread,
  ...all
}: MsgOperationModalProps) {
  const { width } = useWindowDimensions();
  const isTodo = noticeType === 'todo';
  return (
    <Layer open={open} onClose={hide} label={t(`${texts}.text1`)}>
      <View style={[styles.card, { width: Math.min(width - 40, 480) }]}>
        <View style={styles.heading}>
          <MainTitle title={t(`${texts}.text1`)} />
          <IconButton icon="close" label="关闭" hitSlop={12} style={styles.close} onPress={hide} />
        </View>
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
        {/* A to-do that was only read could no longer be answered. */}
        {!isTodo && (
          <SettingItem title={t(`${texts}.text5`)} isBold={false} style={styles.row} onPress={all.onReadAll} />
        )}
        <SettingItem
          title={t(`${texts}.text6`)}
          isBold={false}
          last
          style={styles.row}
          textStyle={styles.danger}
          onPress={all.onDeleteAll}
        />
      </View>
    </Layer>
  );
}

const styles = StyleSheet.create({
  card: { borderRadius: sizes.BigRadius, backgroundColor: colors.WHITE, overflow: 'hidden' },
  heading: { ...baseStyles.row_hc_vc, height: 48 },
  close: { position: 'absolute', right: 12 },
  note: { paddingVertical: 8, textAlign: 'center', backgroundColor: colors.LIGHTGRAY },
  filter: { height: 48, paddingHorizontal: 16 },
  row: { paddingHorizontal: 16 },
  danger: { color: colors.RED },
});
