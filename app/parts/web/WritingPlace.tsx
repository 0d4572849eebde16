import { useRoute } from '@react-navigation/native';
import { type ReactNode, useEffect, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { BUTTON_SIZE, Button, useUnsaved } from '#/components';
import { copyWords, lostText } from '#/flows/refusals';
import { leaveTexts, onSaving, saveNow, troubleOn } from '#/flows/saving';

const LATE = '内容还没有保存到学校。离开后会留在本设备上，能保存时自动保存。是否离开？';
const LOST = '内容无法保存到学校，离开后会丢失。是否离开？';

/** Around a page on which texts are written: says when the school should have had one by now, or will never have it. */
export function WritingPlace({ children }: { children: ReactNode }) {
  const { key } = useRoute();
  const trouble = useSyncExternalStore(onSaving, () => troubleOn(key));
  const lost = useSyncExternalStore(onSaving, () => lostText(key));
  useUnsaved(trouble !== undefined, trouble === 'refused' ? LOST : LATE);
  useEffect(() => () => leaveTexts(key), [key]);
  const [text, press] =
    lost === undefined ? ['尚未保存，重试', () => saveNow(key)] : ['无法保存，复制内容', () => void copyWords(lost)];
  return (
    <View style={styles.place}>
      {children}
      {trouble && (
        <View style={styles.sign} role="alert">
          <Button text={text} type={SIGN} size={BUTTON_SIZE.TALL} style={styles.retry} onPress={press} />
        </View>
      )}
    </View>
  );
}

const SIGN = { color: colors.DEEPBLUE, backgroundColor: colors.BROWN, borderRadius: sizes.SmallRadius };
const styles = StyleSheet.create({
  place: { flex: 1 },
  /** Beside the page's tools or its title: nothing moves, and no words are hidden. */
  sign: { position: 'absolute', top: 0, right: 0 },
  retry: { paddingHorizontal: sizes.WarpRowDistance },
});
