/*
 * Frames a form with a header above and a scrolling area below, which holds an optional heading
 * and the inputs inside `Fields`. A tap on a button works while the keyboard is open, instead of
 * only closing it.
 */
import type { ReactNode } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { colors } from '#/assets/theme';
import { Header, MainTitle, PageContainer, useScreenTitle } from '#/components';
import { Fields } from '#/parts/account/Fields';

type FormPageProps = { title?: string; heading?: string; onSubmit: () => void; children: ReactNode };

/** A white page with one form on it. */
export const FormPage = ({ title, heading, onSubmit, children }: FormPageProps) => (
  <PageContainer style={styles.page}>
    <Header title={title} style={styles.page} />
    <ScrollView contentContainerStyle={styles.content} keyboardShouldPersistTaps="handled">
      {heading && <Heading title={heading} />}
      <Fields onSubmit={onSubmit}>{children}</Fields>
    </ScrollView>
  </PageContainer>
);

/**
 * A component of its own because `useScreenTitle` is a hook: `FormPage` couldn't call it only when
 * there is a heading.
 */
export function Heading({ title }: { title: string }) {
  useScreenTitle(title);
  return <MainTitle role="heading" title={title} style={styles.heading} />;
}

const styles = StyleSheet.create({
  page: { backgroundColor: colors.WHITE },
  content: { padding: 30, gap: 16 },
  heading: { marginBottom: 12, paddingLeft: 10, fontSize: 32, lineHeight: 44, fontWeight: '700' },
});
