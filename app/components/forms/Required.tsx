import { Text } from 'react-native';
import { colors, sizes } from '#/assets/theme';

/** Marks a field that may not stay empty. */
export const Required = () => (
  <Text
    style={{ fontSize: sizes.MainTitleFont, fontWeight: 'bold', color: colors.RED, marginRight: 2 }}
    aria-label="必填"
  >
    *
  </Text>
);
