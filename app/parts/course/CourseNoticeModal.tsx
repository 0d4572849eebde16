/*
 * Keeps the list of notices to show as its own state, which also decides whether the dialog is
 * open. A parent fills it through the ref's `show`, and both buttons empty it before they call
 * back. Only the confirming button reports message ids, while closing through the layer itself
 * calls neither callback.
 */
import { type Ref, useImperativeHandle, useState } from 'react';
import { ScrollView, StyleSheet, useWindowDimensions, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { BarButton, Desc, Layer, MainTitle, Title } from '#/components';
import { showDate } from '#/domain/dates';
import type { AnnouncementRecord } from '#/domain/records';
import { translateRichText } from '#/domain/richText';

export type CourseNoticeModalRef = { show(notices: AnnouncementRecord[]): void; hide(): void };

type CourseNoticeModalProps = {
  onMoreNotice: () => void;
  /** gets the ids by which the message centre knows what was shown */
  onReadNotice: (messages: string[]) => void;
  ref?: Ref<CourseNoticeModalRef>;
};

const TITLE = '【课程公告】';

/** Shows students what was announced in their course since they were here. */
export function CourseNoticeModal({ onMoreNotice, onReadNotice, ref }: CourseNoticeModalProps) {
  // Undefined means closed. An empty list would still open the dialog, since it is truthy.
  const [notices, setNotices] = useState<AnnouncementRecord[]>();
  // The card leaves 40 of the width free and stops growing at 480: a screen of 390 gives 350, one
  // of 1024 gives 480.
  const screen = useWindowDimensions();
  const hide = () => setNotices(undefined);
  useImperativeHandle(ref, () => ({ show: setNotices, hide }));

  const showMore = () => {
    hide();
    onMoreNotice();
  };
  const markRead = () => {
    hide();
    // `hide` only schedules the new state, so `notices` still holds the shown list here. A notice
    // without `msg_id` adds nothing to the ids.
    onReadNotice((notices ?? []).flatMap(({ msg_id }) => msg_id ?? []));
  };
  return (
    <Layer open={Boolean(notices)} onClose={hide} label={TITLE}>
      <View style={[styles.card, { width: Math.min(screen.width - 40, 480) }]}>
        <MainTitle title={TITLE} style={styles.title} />
        <ScrollView style={styles.scroller} contentContainerStyle={styles.list}>
          {notices?.map(({ id, createdAt, content }, index) => (
            <View key={id} style={index > 0 && styles.next}>
              <Desc text={showDate(createdAt, 'YYYY-MM-DD HH:mm:ss')} />
              <Title title={translateRichText(content?.data).trimEnd()} />
            </View>
          ))}
        </ScrollView>
        <View style={styles.buttons}>
          <BarButton text="查看更多" ghost onPress={showMore} />
          <BarButton text="我知道了" onPress={markRead} />
        </View>
      </View>
    </Layer>
  );
}

/**
 * The scroller hugs a short list and shrinks for a long one, so title and buttons stay visible
 * within the card's 400.
 */
const styles = StyleSheet.create({
  card: { maxHeight: 400, borderRadius: sizes.BigRadius, backgroundColor: colors.WHITE, overflow: 'hidden' },
  title: { lineHeight: 48, textAlign: 'center' },
  scroller: { flexGrow: 0, flexShrink: 1 },
  list: { gap: 12, paddingHorizontal: 16 },
  next: { paddingTop: 12, borderTopWidth: 1, borderColor: colors.GRAY },
  buttons: { flexDirection: 'row', gap: 12, padding: 16 },
});
