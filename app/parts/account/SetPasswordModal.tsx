import { type Ref, useImperativeHandle, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ModalCard, useSubmit } from '#/components';
import { checkReadingPassword, ensure } from '#/feedback/checks';
import { toast_info } from '#/feedback/toast';
import type { Answer } from '#/net/answer';
import { md5 } from '#/platform/digest';
import { Fields } from './Fields';
import { Password } from './Password';

type Request = {
  title: string;
  /** what hints and messages call the password */
  placeholder: string;
  /** of the password that is set, as `withReadingKey` gives it; any passes where it is empty */
  digest: string;
  /** for a new one, which is typed twice */
  showValid?: boolean;
  /** While an answer is awaited, and where the password was not taken, the dialog stays. */
  onChange: ((password: string) => void) | ((password: string) => Promise<Answer>);
};
export type SetPasswordModalRef = { show(request: Request): void };

/** Asks for the password that guards documents. What was typed is lost only by "取消", or after a question. */
export function SetPasswordModal({ ref }: { ref?: Ref<SetPasswordModalRef> }) {
  const [request, setRequest] = useState<Request>();
  useImperativeHandle(ref, () => ({ show: setRequest }));
  return request ? <Form {...request} onClose={() => setRequest(undefined)} /> : null;
}

function Form({ title, placeholder, digest, showValid, onChange, onClose }: Request & { onClose: () => void }) {
  const [password, setPassword] = useState('');
  const [again, setAgain] = useState('');
  const { busy, submit } = useSubmit();

  const isRepeated = () =>
    checkReadingPassword(again, `确认${placeholder}`) && ensure(password === again, '两次密码不一致', toast_info);
  const isRight = () => ensure(!digest || md5(password) === digest, '您输入的密码不对', toast_info);
  const confirm = () => {
    if (!checkReadingPassword(password, placeholder) || !(showValid ? isRepeated() : isRight())) return;
    submit(async () => {
      const changing = onChange(password);
      if (!changing || (await changing)?.success) onClose();
    });
  };

  return (
    <ModalCard title={title} isUnsaved={password + again !== ''} busy={busy} onCancel={onClose} onSubmit={confirm}>
      <View style={styles.fields}>
        <Fields onSubmit={confirm}>
          <Password placeholder={`请输入${placeholder}`} onChange={setPassword} />
          {showValid && <Password placeholder={`请输入确认${placeholder}`} onChange={setAgain} />}
        </Fields>
      </View>
    </ModalCard>
  );
}

const styles = StyleSheet.create({ fields: { gap: 12, padding: 16, paddingBottom: 8 } });
