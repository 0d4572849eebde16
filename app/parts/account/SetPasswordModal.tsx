import { type Ref, useImperativeHandle, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ModalCard } from '#/components';
import { checkReadingPassword, ensure } from '#/feedback/checks';
import { toast_info } from '#/feedback/toast';
import { md5 } from '#/platform/digest';
import { Password } from './Password';

type Request = {
  title: string;
  /** what hints and messages call the password */
  placeholder: string;
  /** of the password that is set, as `withReadingKey` gives it; any passes where it is empty */
  digest: string;
  /** for a new one, which is typed twice */
  showValid?: boolean;
  onChange: (password: string) => void;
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

  const isRepeated = () =>
    checkReadingPassword(again, `确认${placeholder}`) && ensure(password === again, '两次密码不一致', toast_info);
  const isRight = () => ensure(!digest || md5(password) === digest, '您输入的密码不对', toast_info);
  const submit = () => {
    if (!checkReadingPassword(password, placeholder) || !(showValid ? isRepeated() : isRight())) return;
    onClose();
    onChange(password);
  };

  return (
    <ModalCard title={title} isUnsaved={password + again !== ''} onCancel={onClose} onSubmit={submit}>
      <View style={styles.fields}>
        <Password
          placeholder={`请输入${placeholder}`}
          onChange={setPassword}
          onSubmit={showValid ? undefined : submit}
        />
        {showValid && <Password placeholder={`请输入确认${placeholder}`} onChange={setAgain} onSubmit={submit} />}
      </View>
    </ModalCard>
  );
}

const styles = StyleSheet.create({ fields: { gap: 12, padding: 16, paddingBottom: 8 } });
