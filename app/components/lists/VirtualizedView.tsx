import type { ReactNode } from 'react';
import { ScrollView, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Refresh } from './Refresh';

type VirtualizedViewProps = { onRefresh?: () => void; style?: StyleProp<ViewStyle>; children?: ReactNode };

/** Content that is no list but can be pulled down to load anew. It shows its own progress. */
export const VirtualizedView = ({ onRefresh = () => {}, style, children }: VirtualizedViewProps) => (
  <ScrollView
    keyboardShouldPersistTaps="handled"
    refreshControl={<Refresh refreshing={false} onRefresh={onRefresh} />}
    contentContainerStyle={[styles.content, style]}
  >
    {children}
  </ScrollView>
);

const styles = StyleSheet.create({ content: { flexGrow: 1 } });
