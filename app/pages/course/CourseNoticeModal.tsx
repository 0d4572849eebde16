/*
 * Shows a list of announcements in a dialog that its parent opens through a ref. The announcements
 * themselves are the only state: setting them opens the dialog, clearing them closes it. Both
 * buttons close it before calling the parent, but only 我知道了 reports the announcements as read.
 */
import { type Ref, useImperativeHandle, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '#/assets/theme';
import { Desc, DialogBody, DialogButton, DialogButtons, DialogCard, Title } from '#/components';
import { formatDate } from '#/domain/dates';
import type { AnnouncementRecord } from '#/domain/records';
import { translateRichText } from '#/domain/richText';

export type CourseNoticeModalRef = { show(notices: AnnouncementRecord[]): void; hide(): void };

type CourseNoticeModalProps = {
  onMoreNotice: () => void;
  /** called with the message ids of the announcements that were read */
  onReadNotice: (messages: string[]) => void;
  ref?: Ref<CourseNoticeModalRef>;
};

const TITLE = '【课程公告】';

/** Shows students the new announcements of their course. */
export function CourseNoticeModal({ onMoreNotice, onReadNotice, ref }: CourseNoticeModalProps) {
  // Undefined means closed. An empty array counts as open, so `show` should be called with at
  // least one announcement.
  const [notices, setNotices] = useState<AnnouncementRecord[]>();
  const hide = () => setNotices(undefined);
  // `show` is the state setter itself, so calling it while the dialog is open replaces the list.
  useImperativeHandle(ref, () => ({ show: setNotices, hide }));

  const showMore = () => {
    hide();
    onMoreNotice();
  };
  const markRead = () => {
    hide();
    // `notices` still holds the list of this render, although `hide` has already cleared the
    // state. Announcements without a `msg_id` drop out: ids `message-0` and undefined give
    // `['message-0']`.
    onReadNotice((notices ?? []).flatMap(({ msg_id }) => msg_id ?? []));
  };
  return (
    <DialogCard open={Boolean(notices)} onClose={hide} cross={false} title={TITLE} style={styles.card}>
      <DialogBody style={styles.list}>
        {notices?.map(({ id, createdAt, content }, index) => (
          <View key={id} style={index > 0 && styles.next}>
            <Desc text={formatDate(createdAt, 'YYYY-MM-DD HH:mm:ss')} />
            <Title title={translateRichText(content?.data).trimEnd()} />
          </View>
        ))}
      </DialogBody>
      <DialogButtons>
        <DialogButton text="查看更多" ghost onPress={showMore} />
        <DialogButton text="我知道了" onPress={markRead} />
      </DialogButtons>
    </DialogCard>
  );
}

const styles = StyleSheet.create({
  card: { maxHeight: 400 },
  list: { gap: 12 },
  next: { paddingTop: 12, borderTopWidth: 1, borderColor: colors.GRAY },
});
