/*
 * Shows the notice in a card: a picture, the title, the HTML content with the attachments, and a
 * button. There is no separate open flag, since the card is open as long as `systemNotice` isn't
 * empty; the button therefore closes it by calling `clearSystemNotice`. Pressing an attachment
 * starts its download and leaves the notice as it is.
 */
import { StyleSheet, Text } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { isEmpty } from '#/domain/json';
import type { SystemNotice } from '#/domain/records';
import { downloadAttachment } from '#/flows/download';
import { useAppSize } from '../basics/AppColumn';
import { balancedLines, balancedLinesStyle } from '../basics/balancedLines';
import { CustomPressable } from '../basics/CustomPressable';
import { MainTitle } from '../basics/Text';
import { CustomFastImage } from '../pictures/CustomFastImage';
import { HtmlView } from '../webview/HtmlView';
import { DialogBody, DialogButton, DialogButtons, DialogCard } from './DialogCard';

type SystemNoticeModalProps = { systemNotice?: Partial<SystemNotice>; clearSystemNotice?: () => void };

/** An urgent announcement to all users. Only its button closes it. */
export function SystemNoticeModal({ systemNotice = {}, clearSystemNotice = () => {} }: SystemNoticeModalProps) {
  const { title = '', content, attachmentInfoList } = systemNotice;
  const app = useAppSize();
  // Measured by the short and long side, the sizes stay the same when the device is turned: 400 ×
  // 800 gives a card 360 wide and a picture of 300 × 233 either way.
  const shortSide = Math.min(app.width, app.height);
  const longSide = Math.max(app.width, app.height);
  // Sorts a copy, because `sort` would reorder the array of the caller. Times are compared as
  // text, which needs one format with the year first; a missing one counts as empty and comes
  // last.
  const latestFirst = [...(attachmentInfoList ?? [])].sort((a, b) => (b.addtime ?? '').localeCompare(a.addtime ?? ''));
  return (
    <DialogCard
      open={!isEmpty(systemNotice)}
      level="dialog"
      label={title}
      minHeight={300}
      style={{ width: shortSide - 40 }}
    >
      <CustomFastImage
        defaultSource={require('#/assets/img/sys_notice.svg')}
        style={[styles.picture, { width: shortSide - 100, height: (longSide - 100) / 3 }]}
      />
      <MainTitle title={title} style={[styles.title, balancedLinesStyle]} {...balancedLines} />
      <DialogBody>
        <HtmlView html={content ?? ''} />
        {latestFirst.map((attachment) => (
          <CustomPressable
            key={attachment.id}
            style={styles.attachment}
            onPress={() => void downloadAttachment(attachment)}
          >
            <Text style={styles.name}>{attachment.filename}</Text>
          </CustomPressable>
        ))}
      </DialogBody>
      <DialogButtons style={styles.buttons}>
        <DialogButton text="关闭" onPress={clearSystemNotice} />
      </DialogButtons>
    </DialogCard>
  );
}

/**
 * The automatic margin keeps the button at the bottom of a card that its content doesn't fill.
 */
const styles = StyleSheet.create({
  picture: { flexShrink: 1, alignSelf: 'center', marginTop: 16 },
  title: { marginTop: 12, paddingHorizontal: 16, textAlign: 'center' },
  attachment: { justifyContent: 'center', minHeight: 44 },
  name: { fontSize: sizes.TitleFont, lineHeight: 24, color: colors.BLUE },
  buttons: { marginTop: 'auto' },
});
