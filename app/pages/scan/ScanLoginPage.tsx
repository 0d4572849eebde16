/*
 * Lets the user confirm or cancel a web sign-in whose code was scanned before. Both buttons go
 * through send, which reports the choice to the server and then closes screens. A successful
 * confirmation closes everything from the scan page on, while a cancellation or a refused request
 * closes only this page, so that scanning can go on.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors } from '#/assets/theme';
import { BUTTON_TYPE, Button, CustomImage, Desc, Header, MainTitle, PageContainer, useSubmit } from '#/components';
import { toast_info } from '#/feedback/toast';
import { QMApi } from '#/net/api';
import { closeFrom, currentScreen } from '#/session/navigation';
import type { Routes } from '#/session/routes';

/**
 * These two numbers are sent to the server as the status, so they must keep their values.
 */
const LOGIN_CONFIRMED = 0;
const CANCELLED = 1;

/** Asks the user to confirm their sign-in on the school's web site. */
export default function ScanLoginPage({ route }: NativeStackScreenProps<Routes, 'scanLogin'>) {
  const { indCode } = route.params;
  // Each button has its own state: the pressed one shows that it is busy, and the other is
  // disabled meanwhile, so that the two choices can't be sent together.
  const confirming = useSubmit();
  const cancelling = useSubmit();
  const send = async (status: number) => {
    // Taken before the request, so that isOnTop and close refer to this page even if the user has
    // moved on when the answer arrives.
    const screen = currentScreen();
    const answer = await QMApi.scanLoginSendIndCode({ indCode, status });
    // Without an answer, the page stays open and the user can choose again.
    if (!answer) return;
    if (answer.success) toast_info(status === LOGIN_CONFIRMED ? '确认登录成功' : '取消登录成功');
    // After a confirmation, the scan page closes, too.
    if (answer.success && status === LOGIN_CONFIRMED && screen.isOnTop()) closeFrom(({ name }) => name === 'scan');
    else screen.close();
  };
  return (
    <PageContainer style={styles.page}>
      <Header style={styles.page} />
      <View style={styles.about}>
        <CustomImage source={require('#/assets/img/user/web_login.svg')} style={styles.picture} />
        <MainTitle title="Orvia账号电脑端登录确认" style={styles.title} />
        <Desc text="为确保账号安全，请确认是您本人操作" />
      </View>
      <View style={styles.buttons}>
        <Button
          text="确认登录"
          busy={confirming.busy}
          disabled={cancelling.busy}
          style={styles.button}
          onPress={() => confirming.submit(() => send(LOGIN_CONFIRMED))}
        />
        <Button
          text="取消登录"
          ghost
          type={QUIET}
          busy={cancelling.busy}
          disabled={confirming.busy}
          style={styles.button}
          onPress={() => cancelling.submit(() => send(CANCELLED))}
        />
      </View>
    </PageContainer>
  );
}

/**
 * Declared below the component that uses it, which works because the component reads it only when
 * it renders, after the module has run.
 */
const QUIET = { ...BUTTON_TYPE.GRAY, backgroundColor: colors.MIDDLEBLACK };
const styles = StyleSheet.create({
  page: { backgroundColor: colors.WHITE },
  about: { ...baseStyles.column_hc_vc, flex: 1, gap: 12, paddingHorizontal: 30 },
  picture: { width: 200, height: 150, marginBottom: 12 },
  title: { fontSize: 20, lineHeight: 28 },
  buttons: { gap: 16, marginHorizontal: 30, marginBottom: 60 },
  button: { height: 46 },
});
