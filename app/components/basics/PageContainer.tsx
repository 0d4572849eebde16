import { useNavigation, useRoute } from '@react-navigation/native';
import { useEffect } from 'react';
import { Keyboard, KeyboardAvoidingView, StyleSheet, View, type ViewProps } from 'react-native';
import { SafeAreaView } from 'react-native-safe-area-context';
import { colors } from '#/assets/theme';
import { reportPage } from '#/net/analytics';
import { readState, session } from '#/session/session';
import { Locked } from '../forms/Locked';
import { useSending } from '../hooks/useUnsaved';

type PageContainerProps = ViewProps & {
  useSafeAreaView?: boolean;
  /** The page is a form that is on its way: nothing in it can be changed, and the user stays. */
  busy?: boolean;
};

/** Study time counts as long as the user does something on the pages of an open course. */
const noteTouch = () => {
  session.group_touch_time = readState((state) => state.home.course.id) ? Date.now() : null;
};

function Sending() {
  useSending();
  return null;
}

/** The frame of every page. */
export function PageContainer({ useSafeAreaView = true, busy = false, style, children, ...rest }: PageContainerProps) {
  const navigation = useNavigation();
  const { name, key } = useRoute();
  useEffect(() => {
    const open = () => {
      noteTouch();
      reportPage({ name, key });
    };
    open();
    // Only the tabs' own pages hear of this, also when they are showing already.
    return navigation.addListener('tabPress' as never, open);
  }, [navigation, name, key]);

  const Container = useSafeAreaView ? SafeAreaView : View;
  return (
    // What is typed stays in sight: the page ends where the keyboard begins.
    <KeyboardAvoidingView behavior="padding" style={styles.fill}>
      <Container
        style={[styles.page, style]}
        // Asked only when no control inside the page wants the touch; it never takes it.
        onStartShouldSetResponder={() => {
          Keyboard.dismiss();
          noteTouch();
          return false;
        }}
        {...rest}
      >
        {busy && <Sending />}
        <Locked value={busy}>{children}</Locked>
      </Container>
    </KeyboardAvoidingView>
  );
}

const styles = StyleSheet.create({
  fill: { flex: 1 },
  page: { flex: 1, position: 'relative', backgroundColor: colors.BG },
});
