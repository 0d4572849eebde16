import type { ReactNode } from 'react';
import { ScrollView, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { Refresh } from './Refresh';

type VirtualizedViewProps = { onRefresh?: () => void; style?: StyleProp<ViewStyle>; children?: ReactNode };

/** Pull-to-refresh for content that isn't a list. The content itself shows that it is loading. */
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
