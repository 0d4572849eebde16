import { useRoute } from '@react-navigation/native';
import { type ReactNode, useEffect, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { BUTTON_SIZE, Button, useUnsaved } from '#/components';
import { hasLate, onSaving, saveNow } from '#/flows/saving';

const QUESTION = '内容还没有保存到学校。离开后会留在本设备上，能保存时自动保存。是否离开？';

/** Around a page on which texts are written: says when the school should have had one by now. */
export function WritingPlace({ children }: { children: ReactNode }) {
  const { key } = useRoute();
  const isLate = useSyncExternalStore(onSaving, () => hasLate(key));
  useUnsaved(isLate, QUESTION);
  useEffect(() => () => saveNow(key), [key]);
  return (
    <View style={styles.place}>
      {children}
      {isLate && (
        <View style={styles.sign} role="alert">
          <Button
            text="尚未保存，重试"
            type={LATE}
            size={BUTTON_SIZE.TALL}
            style={styles.retry}
            onPress={() => saveNow(key)}
          />
        </View>
      )}
    </View>
  );
}

const LATE = { color: colors.DEEPBLUE, backgroundColor: colors.BROWN, borderRadius: sizes.SmallRadius };
const styles = StyleSheet.create({
  place: { flex: 1 },
  /** Beside the page's tools or its title: nothing moves, and no words are hidden. */
  sign: { position: 'absolute', top: 0, right: 0 },
  retry: { paddingHorizontal: sizes.WarpRowDistance },
});
