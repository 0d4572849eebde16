import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { isEmpty } from '#/domain/json';
import type { SystemNotice } from '#/domain/records';
import { downloadAttachment } from '#/flows/download';
import { Button } from '../basics/Button';
import { CustomPressable } from '../basics/CustomPressable';
import { MainTitle } from '../basics/Text';
import { CustomFastImage } from '../pictures/CustomFastImage';
import { HtmlView } from '../webview/HtmlView';
import { Layer } from './Layer';

type SystemNoticeModalProps = { systemNotice?: Partial<SystemNotice>; clearSystemNotice?: () => void };

/** What the platform urgently has to tell everybody. Only its button closes it. */
export function SystemNoticeModal({ systemNotice = {}, clearSystemNotice = () => {} }: SystemNoticeModalProps) {
  const { title = '', content, attachmentInfoList } = systemNotice;
  const screen = useWindowDimensions();
  const short = Math.min(screen.width, screen.height);
  const long = Math.max(screen.width, screen.height);
  const latestFirst = [...(attachmentInfoList ?? [])].sort((a, b) => (b.addtime ?? '').localeCompare(a.addtime ?? ''));
  return (
    <Layer open={!isEmpty(systemNotice)} level="dialog" label={title}>
      <View style={[styles.box, { width: short - 40, maxHeight: screen.height * 0.8 }]}>
        <CustomFastImage
          defaultSource={require('#/assets/img/sys_notice.svg')}
          style={{ width: short - 100, height: (long - 100) / 3, flexShrink: 1 }}
        />
        <MainTitle title={title} style={styles.title} />
        <ScrollView style={styles.body} contentContainerStyle={styles.content}>
          <HtmlView html={content ?? ''} />
          {latestFirst.map((attachment) => (
            <CustomPressable key={attachment.id} onPress={() => void downloadAttachment(attachment)}>
              <Text style={styles.attachment}>{attachment.filename}</Text>
            </CustomPressable>
          ))}
        </ScrollView>
        <Button text="关闭" style={styles.button} onPress={clearSystemNotice} />
      </View>
    </Layer>
  );
}

const styles = StyleSheet.create({
  box: {
    minHeight: 300,
    padding: 20,
    gap: 12,
    alignItems: 'center',
    borderRadius: sizes.BigRadius,
    backgroundColor: colors.WHITE,
  },
  title: { textAlign: 'center' },
  body: { alignSelf: 'stretch', flexGrow: 1, flexShrink: 1 },
  content: { gap: 8 },
  attachment: { fontSize: sizes.TitleFont, lineHeight: 24, color: colors.BLUE },
  button: { alignSelf: 'stretch' },
});
