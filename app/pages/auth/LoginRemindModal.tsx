import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button, Desc, Layer, MainTitle, Title } from '#/components';
import type { LoginResult } from '#/domain/records';

type LoginRemindModalProps = {
  /** a sign-in that was accepted, but whose account is not safe */
  result?: LoginResult;
  onLogin: (result: LoginResult) => void;
  onDeal: (result: LoginResult) => void;
};

/** Tells what is wrong with the account, before anything of the sign-in is kept. */
export function LoginRemindModal({ result, onLogin, onDeal }: LoginRemindModalProps) {
  const screen = useWindowDimensions();
  if (!result) return null;
  const problems = [
    !result.phoneStatus && { text: '当前登录账号未绑定手机号', cure: '绑定手机号' },
    result.passwordExpiredStatus && { text: '当前登录账号的密码超过90天未更换', cure: '更换密码' },
    result.weakPass && { text: '当前登录账号的密码安全性较低', cure: '修改密码' },
  ].filter((problem) => problem !== false && problem !== undefined);
  return (
    <Layer open level="dialog" label="账号安全提示">
      <View style={[styles.box, { width: Math.min(screen.width, screen.height) - 40 }]}>
        <MainTitle title="账号安全提示" style={styles.title} />
        <View style={styles.body}>
          <Title title="检测到当前登录账号存在以下安全问题:" />
          {problems.map(({ text }) => (
            <Desc key={text} text={text} />
          ))}
          <Desc
            text={`注意：为了保障账号的安全使用，请及时${problems.map(({ cure }) => cure).join('，')}`}
            style={styles.note}
          />
        </View>
        <View style={styles.buttons}>
          <Button text="继续登录" type={BUTTON_TYPE.GRAY} ghost style={styles.button} onPress={() => onLogin(result)} />
          <Button text="去处理" style={styles.button} onPress={() => onDeal(result)} />
        </View>
      </View>
    </Layer>
  );
}

const styles = StyleSheet.create({
  box: { minHeight: 280, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  title: { padding: 14, textAlign: 'center', borderBottomWidth: 1, borderBottomColor: colors.GRAY },
  body: { flex: 1, padding: 16, gap: 6 },
  note: { marginTop: 6, color: colors.RED },
  buttons: { ...baseStyles.row_vc, justifyContent: 'flex-end', gap: 12, padding: 16 },
  button: { paddingHorizontal: 16 },
});
