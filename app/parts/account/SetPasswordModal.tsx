import { type Ref, useImperativeHandle, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { ModalCard, useSubmit } from '#/components';
import { checkReadingPassword, ensure } from '#/feedback/checks';
import { toast_info } from '#/feedback/toast';
import type { ApiResponse } from '#/net/response';
import { md5 } from '#/platform/digest';
import { Fields } from './Fields';
import { Password } from './Password';

type Request = {
  title: string;
  /** the name of the password in placeholders and messages */
  placeholder: string;
  /** MD5 of the current password, as `withReadingKey` returns it; if empty, any password passes */
  digest: string;
  /** for a new password, which has to be typed twice */
  showValid?: boolean;
  /** The dialog stays open until a returned promise succeeds. */
  onChange: ((password: string) => void) | ((password: string) => Promise<ApiResponse>);
};
export type SetPasswordModalRef = { show(request: Request): void };

/** Asks for the password that protects documents. Closing it asks first if something was typed, except by "取消". */
export function SetPasswordModal({ ref }: { ref?: Ref<SetPasswordModalRef> }) {
  const [request, setRequest] = useState<Request>();
  useImperativeHandle(ref, () => ({ show: setRequest }));
  return request ? <Form {...request} onClose={() => setRequest(undefined)} /> : null;
}

function Form({ title, placeholder, digest, showValid, onChange, onClose }: Request & { onClose: () => void }) {
  const [password, setPassword] = useState('');
  const [repeated, setRepeated] = useState('');
  const { busy, submit } = useSubmit();

  const isRepeated = () =>
    checkReadingPassword(repeated, `确认${placeholder}`) && ensure(password === repeated, '两次密码不一致', toast_info);
  const isRight = () => ensure(!digest || md5(password) === digest, '您输入的密码不对', toast_info);
  const confirm = () => {
    if (!checkReadingPassword(password, placeholder) || !(showValid ? isRepeated() : isRight())) return;
    submit(async () => {
      const result = onChange(password);
      if (!result || (await result)?.success) onClose();
    });
  };

  return (
    <ModalCard title={title} isUnsaved={password + repeated !== ''} busy={busy} onCancel={onClose} onSubmit={confirm}>
      <View style={styles.fields}>
        <Fields onSubmit={confirm}>
          <Password placeholder={`请输入${placeholder}`} onChange={setPassword} />
          {showValid && <Password placeholder={`请输入确认${placeholder}`} onChange={setRepeated} />}
        </Fields>
      </View>
    </ModalCard>
  );
}

const styles = StyleSheet.create({ fields: { gap: 12, padding: 16, paddingBottom: 8 } });
