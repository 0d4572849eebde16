import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { BUTTON_SIZE, Button } from '../basics/Button';
import { Desc } from '../basics/Text';
import { AppIcon } from '../pictures/AppIcon';
import { EmptyView } from './EmptyView';

type FailedViewProps = {
  title?: string;
  subTitle?: string;
  /** label of the button, if that does something else than reload */
  buttonText?: string;
  onRetry: () => void;
  /** text colour, for dark pages */
  color?: string;
  style?: StyleProp<ViewStyle>;
};

/** Shown in place of content that could not be loaded. */
export const FailedView = ({ title = '加载失败', subTitle, buttonText, onRetry, color, style }: FailedViewProps) => (
  <EmptyView
    title={title}
    subTitle={subTitle}
    picture={<AppIcon.offline size={72} color={colors.LimitGRAY} />}
    color={color}
    style={style}
  >
    <Button
      text={buttonText ?? '重新加载'}
      iconName={buttonText ? undefined : 'refresh'}
      ghost
      size={BUTTON_SIZE.TALL}
      style={styles.button}
      onPress={onRetry}
    />
  </EmptyView>
);

type FailedLineProps = { text?: string; onRetry: () => void };

/** Reports a part that could not be loaded beside content that was. */
export const FailedLine = ({ text = '加载失败', onRetry }: FailedLineProps) => (
  <View style={styles.line}>
    <AppIcon.info size={sizes.BigIcon} color={colors.ORANGE} />
    <Desc text={text} numberOfLines={1} style={styles.text} />
    <Button text="重新加载" ghost size={LINK} style={styles.link} onPress={onRetry} />
  </View>
);

const LINK = { height: 44, fontSize: sizes.SubtitleFont };
const styles = StyleSheet.create({
  button: { width: 160, marginTop: 16 },
  line: {
    ...baseStyles.row_vc,
    gap: 10,
    height: 44,
    paddingLeft: 12,
    borderRadius: sizes.MiddleRadius,
    backgroundColor: colors.BROWN,
  },
  text: { flex: 1, color: colors.LIGHTBLACK },
  link: { paddingHorizontal: 12, borderWidth: 0 },
});
