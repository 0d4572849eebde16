/*
 * Switches one dialog between two views: the question with its two answers, and a web page with
 * one of the documents. A link in the question stores the address of its document, which brings up
 * the page; going back clears the address and returns to the question. Only the two answers leave
 * the dialog, by exiting the app or calling onAgree.
 */
import { useState } from 'react';
import { StyleSheet, Text } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { exitApp } from '#/platform/app';
import { settings } from '#/platform/settings';
import { useAppSize } from '../basics/AppColumn';
import { keyboardPressProps } from '../basics/keyboardPressProps';
import { WebFrame } from '../webview/WebFrame';
import { DialogBody, DialogButton, DialogButtons, DialogCard } from './DialogCard';

const TITLE = '个人隐私保护指引';

/** Asks, before the app is used first, to accept the user agreement and the privacy policy. */
export function AgreementAlertModal({ onAgree }: { onAgree: () => void }) {
  // The address of the document being read. While it is empty, the question is shown.
  const [page, setPage] = useState('');
  const app = useAppSize();
  if (page) {
    // The shorter side sets the width, so the page stays narrow in landscape: an app of 800 by 400
    // gives 360 by 320. This replaces the card's own width, since the card applies the passed
    // style last.
    const size = { width: Math.min(app.width, app.height) - 40, height: app.height * 0.8 };
    return (
      <DialogCard level="dialog" label={TITLE} style={[styles.card, size]} onBack={() => setPage('')}>
        <WebFrame address={page} />
        <DialogButtons flush>
          <DialogButton text="返回" onPress={() => setPage('')} />
        </DialogButtons>
      </DialogCard>
    );
  }
  // Without onClose the card draws no close button, so the question can't be dismissed by one.
  return (
    <DialogCard level="dialog" title={TITLE} minHeight={360} style={[styles.card, styles.text]}>
      <DialogBody>
        <Text style={styles.paragraph}>欢迎使用Orvia智能助手！</Text>
        <Text style={styles.paragraph}>
          我们非常注重您的个人信息和隐私保护。为了在使用过程中提供稳定可靠的服务，请仔细充分阅读、理解并同意
          <Link text="《Orvia用户服务协议》" onPress={() => setPage(settings.userAgreement())} />和
          <Link text="《隐私政策》" onPress={() => setPage(settings.privacyPolicy())} />
          相关内容，以便了解我们收集、使用、存储信息及对信息的保护措施。
        </Text>
      </DialogBody>
      <DialogButtons flush style={styles.buttons}>
        <DialogButton secondary text="拒绝" onPress={exitApp} />
        <DialogButton text="同意" onPress={onAgree} />
      </DialogButtons>
    </DialogCard>
  );
}

/**
 * A Text inside the paragraph's Text flows with the sentence and wraps with it, which a button in
 * a View would not.
 */
const Link = ({ text, onPress }: { text: string; onPress: () => void }) => (
  <Text role="link" style={styles.link} onPress={onPress} {...keyboardPressProps(onPress)}>
    {text}
  </Text>
);

const styles = StyleSheet.create({
  card: { borderRadius: sizes.MiddleRadius },
  text: { width: 300, maxWidth: '100%' },
  paragraph: { fontSize: sizes.TitleFont, lineHeight: 24, color: colors.LIGHTBLACK },
  link: { color: colors.BLUE },
  buttons: { marginTop: 'auto' },
});
