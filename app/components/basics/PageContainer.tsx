import { useNavigation, useRoute } from '@react-navigation/native';
import { useEffect } from 'react';
import { Keyboard, KeyboardAvoidingView, StyleSheet, View, type ViewProps } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { colors } from '#/assets/theme';
import { reportPage } from '#/net/analytics';
import { readState, session } from '#/session/session';
import { courseIdSelector } from '#/state/selectors';
import { Locked } from '../forms/Locked';
import { useBlockBackWhileSending } from '../hooks/useUnsaved';

type PageContainerProps = ViewProps & {
  useSafeAreaView?: boolean;
  /** A form is being sent: its controls are locked, and the user can't leave. */
  busy?: boolean;
};

/** Study time counts while the user is active on the pages of the current course. */
export const recordActivity = () => {
  session.group_touch_time = readState(courseIdSelector) ? Date.now() : null;
};

function BlockBack() {
  useBlockBackWhileSending();
  return null;
}

/** The frame of every page. */
export function PageContainer({ useSafeAreaView = true, busy = false, style, children, ...rest }: PageContainerProps) {
  const navigation = useNavigation();
  const { name, key } = useRoute();
  useEffect(() => {
    const onOpen = () => {
      recordActivity();
      reportPage({ name, key });
    };
    onOpen();
    // Fires only on tab screens, even if the tab is selected already.
    return navigation.addListener('tabPress' as never, onOpen);
  }, [navigation, name, key]);

  const Container = useSafeAreaView ? SafeAreaView : View;
  return (
    // Keeps the focused field above the keyboard.
    <KeyboardAvoidingView behavior="padding" style={styles.fill}>
      <Container
        style={[styles.page, style]}
        // Called only for touches that no control handles. Returning false leaves the touch alone.
        onStartShouldSetResponder={() => {
          Keyboard.dismiss();
          recordActivity();
          return false;
        }}
        {...rest}
      >
        {busy && <BlockBack />}
        <Locked value={busy}>{children}</Locked>
      </Container>
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  page: { flex: 1, position: 'relative', backgroundColor: colors.BG },
});
