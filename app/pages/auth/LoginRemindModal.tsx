/*
 * Renders nothing until it gets a `result`, then lists the problems of that account and offers two
 * ways on. It stores and requests nothing itself: both buttons hand the same `result` back, to
 * `onLogin` or to `onDeal`.
 */
import { StyleSheet } from 'react-native';
import { colors } from '#/assets/theme';
import { Desc, DialogBody, DialogButton, DialogButtons, DialogCard, DialogText, useAppSize } from '#/components';
import type { LoginResult } from '#/domain/records';

type LoginRemindModalProps = {
  /** a sign-in that was accepted, but whose account is not safe */
  result?: LoginResult;
  onLogin: (result: LoginResult) => void;
  onDeal: (result: LoginResult) => void;
};

/** Warns of problems with the account before the sign-in is stored. */
export function LoginRemindModal({ result, onLogin, onDeal }: LoginRemindModalProps) {
  // Called before the early return, since hooks have to run in the same order on each render.
  const app = useAppSize();
  if (!result) return null;
  // `phoneStatus` counts when it is falsy, the other two when they are truthy. With no phone, a
  // current password and `weakPass` set, two entries remain, and the note ends with 绑定手机号，修改密码.
  const problems = [
    !result.phoneStatus && { text: '当前登录账号未绑定手机号', cure: '绑定手机号' },
    result.passwordExpiredStatus && { text: '当前登录账号的密码超过90天未更换', cure: '更换密码' },
    result.weakPass && { text: '当前登录账号的密码安全性较低', cure: '修改密码' },
  ].filter((problem) => problem !== false && problem !== undefined);
  // Based on the shorter side, so the width survives a rotation: 390 by 844 gives 350 either way.
  return (
    <DialogCard
      level="dialog"
      title="账号安全提示"
      minHeight={280}
      style={{ width: Math.min(app.width, app.height) - 40 }}
    >
      <DialogBody>
        <DialogText text="检测到当前登录账号存在以下安全问题:" />
        {problems.map(({ text }) => (
          <Desc key={text} text={text} />
        ))}
        <Desc
          text={`注意：为了保障账号的安全使用，请及时${problems.map(({ cure }) => cure).join('，')}`}
          style={styles.note}
        />
      </DialogBody>
      <DialogButtons style={styles.buttons}>
        <DialogButton secondary text="继续登录" style={styles.button} onPress={() => onLogin(result)} />
        <DialogButton text="去处理" style={styles.button} onPress={() => onDeal(result)} />
      </DialogButtons>
    </DialogCard>
  );
}

const styles = StyleSheet.create({
  note: { color: colors.RED },
  buttons: { justifyContent: 'flex-end', marginTop: 'auto' },
  button: { flexGrow: 0, flexBasis: 'auto', paddingHorizontal: 16 },
});
