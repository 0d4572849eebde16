import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles } from '#/assets/theme';
import { BUTTON_TYPE, Button, useCountdown } from '#/components';
import { CleanField } from './Field';

type CodeProps = {
  /** Has a code sent. `false` says that none is on its way: the user may press again at once. */
  onPress?: () => boolean | undefined | Promise<boolean | undefined>;
  onChange?: (text: string) => void;
  codeDisabled?: boolean;
};

/** The code from a text message, and the button that asks for it, once a minute. */
export function Code({ onPress, onChange, codeDisabled = false }: CodeProps) {
  const [asked, setAsked] = useState(false);
  const [waiting, setWaiting] = useState(false);
  const ask = async () => {
    setAsked(true);
    setWaiting(true);
    if ((await onPress?.()) !== false) return;
    setAsked(false);
    setWaiting(false);
  };
  return (
    <View style={styles.row}>
      <CleanField
        wide
        icon="certificate"
        keyboardType="number-pad"
        placeholder="请输入验证码"
        disable={!asked}
        onChange={onChange}
      />
      {waiting ? (
        <Waiting onEnd={() => setWaiting(false)} />
      ) : (
        <AskButton text="获取验证码" disabled={codeDisabled} onPress={() => void ask()} />
      )}
    </View>
  );
}

const Waiting = ({ onEnd }: { onEnd: () => void }) => (
  <AskButton text={`${useCountdown(60_000, 1000, onEnd) / 1000}s`} disabled />
);

const AskButton = (props: { text: string; disabled: boolean; onPress?: () => void }) => (
  <Button ghost type={props.disabled ? BUTTON_TYPE.GRAY : BUTTON_TYPE.PRIMARY} style={styles.button} {...props} />
);

const styles = StyleSheet.create({
  row: { ...baseStyles.row_vc, gap: 10 },
  button: { width: 116, height: 46 },
});
