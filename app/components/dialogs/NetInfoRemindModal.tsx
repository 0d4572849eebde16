/*
 * Shows a red bar with one of two messages at the bottom of the screen while `visible` is true.
 * The layer is non-modal, so it doesn't take the focus; a touch outside the bar or the back key
 * calls `onClose`.
 */
import { StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { Layer } from './Layer';

type NetInfoRemindModalProps = {
  /** `none`: no network; anything else: the server does not respond */
  status: string;
  visible: boolean;
  onClose: () => void;
};

/** Tells the user why nothing loads. */
export function NetInfoRemindModal({ status, visible, onClose }: NetInfoRemindModalProps) {
  // Compares with the exact string, so an empty status also gives the second message.
  const text = status === 'none' ? '检测到当前网络不可用！' : '连接到Orvia服务器失败！';
  return (
    <Layer open={visible} onClose={onClose} place="bottom" level="dialog" label={text} isNonModal>
      <View style={styles.bar} role="alert">
        <Text style={styles.text}>{text}</Text>
      </View>
    </Layer>
  );
}

const styles = StyleSheet.create({
  bar: { ...baseStyles.row_hc_vc, height: 60, backgroundColor: colors.RED },
  text: { color: colors.WHITE, fontSize: sizes.TitleFont },
});
