/*
 * Shows a picture and one button that leads into the app. Where it leads depends on how the page
 * was opened and on whether the earlier login can be resumed.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { StyleSheet } from 'react-native';
import { baseStyles, colors } from '#/assets/theme';
import { Button, CustomFastImage, PageContainer, useAppSize } from '#/components';
import { setGuideShown } from '#/session/guide';
import { pop, resetTo } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { resumeLogin } from '#/session/signIn';

/** The welcome page of this version of the app. */
export default function GuidePage({ route }: NativeStackScreenProps<Routes, 'guide'>) {
  // The margins leave room for the button: a window of 400 by 800 gives a picture of 340 by 540.
  const { width, height } = useAppSize();
  const onEnter = async () => {
    // Opened from inside the app, it just goes back and leaves the login alone.
    if (route.params?.fromMine) return pop();
    // Neither awaited nor allowed to fail loudly, so it can't keep the user from entering.
    void setGuideShown().catch(() => undefined);
    resetTo((await resumeLogin()) ? 'root' : 'signIn');
  };
  return (
    <PageContainer style={styles.page}>
      <CustomFastImage
        defaultSource={require('#/assets/img/guide_start.svg')}
        resizeMode="contain"
        style={{ width: width - 60, height: height - 260 }}
      />
      <Button ghost text="马上体验" type={buttonType} round={25} style={styles.enter} onPress={() => void onEnter()} />
    </PageContainer>
  );
}

const buttonType = { color: colors.ORANGE, backgroundColor: colors.ORANGE };
const styles = StyleSheet.create({
  page: { ...baseStyles.column_hc_vc, gap: 40, backgroundColor: colors.WHITE },
  enter: { width: 200, height: 50, borderWidth: 1.3 },
});
