/*
 * Asks for a code and takes it in. A press on the button unlocks the field and starts the
 * countdown at once, before the request has ended; the answer `false` undoes both.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles } from '#/assets/theme';
import { BUTTON_TYPE, Button, useCountdown } from '#/components';
import { whileWaiting } from '#/session/sending';
import { CleanField } from './Field';

type CodeProps = {
  /** Requests a code. `false` means that none was sent: the user may press again at once. */
  onPress?: () => boolean | undefined | Promise<boolean | undefined>;
  onChange?: (text: string) => void;
  /**
   * Greys out the button only; the field depends on whether a code was requested.
   */
  codeDisabled?: boolean;
};

/** The field for a code from a text message, with a button that requests one, once a minute. */
export function Code({ onPress, onChange, codeDisabled = false }: CodeProps) {
  const [hasRequested, setHasRequested] = useState(false);
  const [isWaiting, setIsWaiting] = useState(false);
  const requestCode = async () => {
    setHasRequested(true);
    setIsWaiting(true);
    // `undefined`, as without `onPress`, counts as sent, so the countdown goes on.
    if ((await whileWaiting(async () => onPress?.())) !== false) return;
    setHasRequested(false);
    setIsWaiting(false);
  };
  return (
    <View style={styles.row}>
      <CleanField
        wide
        icon="certificate"
        keyboardType="number-pad"
        placeholder="请输入验证码"
        disable={!hasRequested}
        onChange={onChange}
      />
      {isWaiting ? (
        <Countdown onEnd={() => setIsWaiting(false)} />
      ) : (
        <RequestButton text="获取验证码" disabled={codeDisabled} onPress={() => void requestCode()} />
      )}
    </View>
  );
}

/**
 * Mounted anew for each wait, so it starts over: 60,000 ms shows as "60s", 59,000 as "59s".
 */
const Countdown = ({ onEnd }: { onEnd: () => void }) => (
  <RequestButton text={`${useCountdown(60_000, 1000, onEnd) / 1000}s`} disabled />
);

const RequestButton = (props: { text: string; disabled: boolean; onPress?: () => void }) => (
  <Button ghost type={props.disabled ? BUTTON_TYPE.GRAY : BUTTON_TYPE.PRIMARY} style={styles.button} {...props} />
);

/**
 * The fixed width keeps the field from resizing when the button's text changes.
 */
const styles = StyleSheet.create({
  row: { ...baseStyles.row_vc, gap: 10 },
  button: { width: 116, height: 46 },
});
