/*
 * Lays out a header, a card with the given fields and one submit button, while the values and
 * their checks stay with the page that renders it. The button and the fields' own onSubmit end in
 * the same function.
 */
import type { ReactNode } from 'react';
import { Keyboard, ScrollView, StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button, Header, PageContainer } from '#/components';
import { Fields } from '#/parts/account/Fields';

type AccountFormProps = {
  title: string;
  /** a button in the header */
  action?: ReactNode;
  /** false disables the submit button, as long as a field is empty */
  isReady?: boolean;
  busy?: boolean;
  /**
   * Gets no values. A page that leaves isReady out has a button that is always enabled, so it has
   * to check its fields in here.
   */
  onSubmit: () => void;
  children: ReactNode;
};

/** A page with a few fields that change something about the account. */
export function AccountForm({ title, action, isReady = true, busy, onSubmit, children }: AccountFormProps) {
  // Tests neither isReady nor busy itself: the fields' callback does so before calling it, because
  // disabling the button doesn't stop a submit from the keyboard.
  const submit = () => {
    Keyboard.dismiss();
    onSubmit();
  };
  return (
    <PageContainer busy={busy}>
      <Header title={title}>{action}</Header>
      <ScrollView contentContainerStyle={styles.page} keyboardShouldPersistTaps="handled">
        <View style={styles.card}>
          <Fields onSubmit={() => isReady && !busy && submit()}>{children}</Fields>
          <Button
            text="确定"
            ghost={!isReady}
            type={isReady ? BUTTON_TYPE.PRIMARY : BUTTON_TYPE.GRAY}
            disabled={!isReady}
            busy={busy}
            style={styles.submit}
            onPress={submit}
          />
        </View>
      </ScrollView>
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  page: { padding: sizes.WarpRowDistance },
  card: { gap: 16, padding: 16, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  submit: { height: 46, marginTop: 8 },
});
