/*
 * Collects the data of a new account, checks it and sends it through `sendEncrypted` to the
 * sign-up action. The phone number is needed twice: first to request a code, then together with
 * that code in the sign-up itself. All values live in one local form, and nothing is sent until
 * every check has passed.
 */
import { Keyboard, StyleSheet, View } from 'react-native';
import { AuthActions } from '#/actions';
import { baseStyles, colors } from '#/assets/theme';
import { Button, CheckCircleItem, CustomPressable, Desc, useForm, useUnsaved } from '#/components';
import { verifyNameIsEmail, verifyNameIsMobile } from '#/domain/validate';
import { checkCode, checkPassWordSame, ensure, verifyPassWord } from '#/feedback/checks';
import { toast_info } from '#/feedback/toast';
import { sendPhoneCode } from '#/flows/auth/phoneCode';
import { sendEncrypted } from '#/flows/fieldKeys';
import { Code } from '#/parts/account/Code';
import { Password } from '#/parts/account/Password';
import { UserName } from '#/parts/account/UserName';
import { settings } from '#/platform/settings';
import { goBack, push } from '#/session/navigation';
import { dispatchAsync } from '#/session/session';
import { FormPage } from './FormPage';

/**
 * Shared by the code request and the final submission, so both accept the same numbers and show
 * the same message.
 */
const checkMobile = (phone: string) => ensure(verifyNameIsMobile(phone), '请您输入正确的手机号!');

/** A new account for anybody with a phone and an e-mail address. */
export default function SignUp() {
  // `checked` starts as false, so the user has to accept the agreement before `handleSubmit` lets
  // the form through.
  const [form, setField] = useForm({ phone: '', code: '', email: '', password1: '', password2: '', checked: false });
  // The five texts are joined before the comparison, so the result is true as soon as one of them
  // has content. `checked` is left out: ticking the box alone does not count as unsaved input.
  useUnsaved(form.phone + form.code + form.email + form.password1 + form.password2 !== '');

  // Returns false when the number is rejected and no code was requested. Otherwise it returns
  // undefined at once, without waiting for the request to end.
  const handleGetCode = () => {
    if (!checkMobile(form.phone)) return false;
    void sendPhoneCode('register', form.phone);
  };
  // The checks run from left to right and stop at the first failure, so their order is the order
  // in which the user hears of problems. `verifyPassWord` looks at `password1` only, which is
  // enough because the line before has already compared both entries. `code` does not pass through
  // `sendEncrypted`; it joins the returned fields as `phoneCheckCode`.
  const handleSubmit = async () => {
    Keyboard.dismiss();
    const { phone, code, email, password1, password2, checked } = form;
    const valid =
      checkMobile(phone) &&
      checkCode(code) &&
      ensure(verifyNameIsEmail(email), '请您输入正确的邮箱!') &&
      checkPassWordSame(password1, password2) &&
      verifyPassWord(password1) &&
      ensure(checked, '请接受并阅读《Orvia用户协议》', toast_info);
    if (!valid) return;
    await sendEncrypted({ phone, email, password: password1 }, (fields) =>
      dispatchAsync(AuthActions.signUp({ ...fields, phoneCheckCode: code })),
    );
  };

  // The form page and the button share one handler. `void` marks that its promise is deliberately
  // not awaited.
  return (
    <FormPage onSubmit={() => void handleSubmit()}>
      <UserName placeholder="请输入手机号" onChange={setField('phone')} />
      <Code onPress={handleGetCode} onChange={setField('code')} />
      <UserName placeholder="请输入邮箱" onChange={setField('email')} />
      <Password onChange={setField('password1')} />
      <Password placeholder="请再次输入密码" onChange={setField('password2')} />
      <View style={styles.agreement}>
        <CheckCircleItem
          isCircle={false}
          checkColor={colors.BLUE}
          checked={form.checked}
          onPress={setField('checked')}
          aria-label="我已阅读并接受《Orvia用户协议》"
        >
          <Desc text="我已阅读并接受" />
        </CheckCircleItem>
        <Link
          text="《Orvia用户协议》"
          onPress={() => push('commonWeb', { title: 'Orvia教育用户服务协议', url: settings.userAgreement() })}
        />
      </View>
      <Button text="注册" style={styles.submit} onPress={() => void handleSubmit()} />
      <View style={styles.back}>
        <Desc text="已有账户？" />
        <Link text="去登录" onPress={goBack} />
      </View>
    </FormPage>
  );
}

/**
 * A constant defined below its use works here because `SignUp` reads it only when it renders,
 * after the whole module has been evaluated.
 */
const Link = ({ text, onPress }: { text: string; onPress: () => void }) => (
  <CustomPressable role="link" hitSlop={12} onPress={onPress}>
    <Desc text={text} style={styles.link} />
  </CustomPressable>
);

const styles = StyleSheet.create({
  agreement: { ...baseStyles.row_vc, marginTop: 14 },
  submit: { height: 46, marginTop: 14 },
  back: { ...baseStyles.row_vc, justifyContent: 'flex-end', marginTop: 14 },
  link: { color: colors.BLUE },
});
