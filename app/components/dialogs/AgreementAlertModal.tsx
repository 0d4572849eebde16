import { useState } from 'react';
import { StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { exitApp } from '#/platform/app';
import { settings } from '#/platform/settings';
import { BUTTON_TYPE, Button } from '../basics/Button';
import { LineSeparator } from '../basics/LineSeparator';
import { pressKeys } from '../basics/pressKeys';
import { MainTitle } from '../basics/Text';
import { WebFrame } from '../webview/WebFrame';
import { Layer } from './Layer';

type AgreementAlertModalProps = { visible: boolean; onAgree: () => void };

/** Asks, before the app is used first, to accept the user agreement and the privacy policy. */
export function AgreementAlertModal({ visible, onAgree }: AgreementAlertModalProps) {
  const [page, setPage] = useState('');
  const screen = useWindowDimensions();
  const width = Math.min(screen.width, screen.height) - 40;
  return (
    <Layer open={visible} level="dialog" label="个人隐私保护指引">
      {page ? (
        <View style={[styles.box, { width, height: screen.height * 0.8 }]}>
          <WebFrame address={page} />
          <Button text="返回" round={false} onPress={() => setPage('')} />
        </View>
      ) : (
        <View style={[styles.box, styles.text]}>
          <MainTitle title="个人隐私保护指引" style={styles.title} />
          <LineSeparator />
          <View style={styles.body}>
            <Text style={styles.paragraph}>欢迎使用Orvia智能助手！</Text>
            <Text style={styles.paragraph}>
              我们非常注重您的个人信息和隐私保护。为了在使用过程中提供稳定可靠的服务，请仔细充分阅读、理解并同意
              <Link text="《Orvia用户服务协议》" onPress={() => setPage(settings.userAgreement())} />和
              <Link text="《隐私政策》" onPress={() => setPage(settings.privacyPolicy())} />
              相关内容，以便了解我们收集、使用、存储信息及，对信息的保护措施。
            </Text>
          </View>
          <View style={styles.buttons}>
            <Button text="拒绝" type={BUTTON_TYPE.DEFAULT} round={false} style={styles.half} onPress={exitApp} />
            <Button text="同意" round={false} style={styles.half} onPress={onAgree} />
          </View>
        </View>
      )}
    </Layer>
  );
}

const Link = ({ text, onPress }: { text: string; onPress: () => void }) => (
  <Text role="link" style={styles.link} onPress={onPress} {...pressKeys(onPress)}>
    {text}
  </Text>
);

const styles = StyleSheet.create({
  box: { backgroundColor: colors.WHITE, borderRadius: sizes.MiddleRadius, overflow: 'hidden' },
  text: { width: 300, minHeight: 360 },
  title: { paddingVertical: 14, textAlign: 'center' },
  body: { flex: 1, padding: 16, gap: 10 },
  paragraph: { fontSize: sizes.TitleFont, lineHeight: 24, color: colors.LIGHTBLACK },
  link: { color: colors.BLUE },
  buttons: { flexDirection: 'row' },
  half: { flex: 1, height: 44 },
});
