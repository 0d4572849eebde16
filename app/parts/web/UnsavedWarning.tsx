import { useRoute } from '@react-navigation/native';
import { type ReactNode, useEffect, useSyncExternalStore } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { colors, sizes } from '#/assets/theme';
import { BUTTON_SIZE, Button, useUnsaved } from '#/components';
import { copyPlainText, refusedText } from '#/flows/texts/refusals';
import { detachTexts, onSaveStateChange, saveNow, saveProblemOn } from '#/flows/texts/saving';
import type { RootState } from '#/state';

const UNSAVED_QUESTION = '内容还没有保存到学校。离开后会留在本设备上，能保存时自动保存。是否离开？';
const UPLOADING_QUESTION = '图片还在上传，离开后会丢失。是否离开？';
const LOST_QUESTION = '内容无法保存到学校，离开后会丢失。是否离开？';

/** Whether a picture for the web page on this screen is being uploaded. */
export function useIsUploading() {
  const { key } = useRoute();
  return useSelector(({ home }: RootState) => home.uploads.some(({ screen }) => screen === key));
}

/** Wraps a page with a text editor: shows a warning if the text could not be saved yet, or never will be. */
export function UnsavedWarning({ children }: { children: ReactNode }) {
  const { key } = useRoute();
  const problem = useSyncExternalStore(onSaveStateChange, () => saveProblemOn(key));
  const lost = useSyncExternalStore(onSaveStateChange, () => refusedText(key));
  const isUploading = useIsUploading();
  const question = isUploading ? UPLOADING_QUESTION : UNSAVED_QUESTION;
  useUnsaved(isUploading || problem !== undefined, problem === 'refused' ? LOST_QUESTION : question);
  useEffect(() => () => detachTexts(key), [key]);
  const [text, press] =
    lost === undefined
      ? ['尚未保存，重试', () => saveNow(key)]
      : ['无法保存，复制内容', () => void copyPlainText(lost)];
  return (
    <View style={styles.place}>
      {children}
      {problem && (
        <View style={styles.sign} role="alert">
          <Button text={text} type={WARNING_TYPE} size={BUTTON_SIZE.TALL} style={styles.retry} onPress={press} />
        </View>
      )}
    </View>
  );
}

const WARNING_TYPE = { color: colors.DEEPBLUE, backgroundColor: colors.BROWN, borderRadius: sizes.SmallRadius };
const styles = StyleSheet.create({
  place: { flex: 1 },
  /** At the right of the page's toolbar or title, where it moves nothing and covers no text. */
  sign: { position: 'absolute', top: 0, right: 0 },
  retry: { paddingHorizontal: sizes.WarpRowDistance },
});
