import { type ReactNode, useState } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { behindContent } from '../basics/behindContent';
import { CustomPressable } from '../basics/CustomPressable';
import { Desc, MainTitle, Title } from '../basics/Text';
import { CheckCircle } from '../forms/CheckCircle';
import { AppIcon } from '../pictures/AppIcon';

type RowsProps = {
  /** for long lists, which render the card in pieces */
  first?: boolean;
  last?: boolean;
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/** The white card around a group of rows. */
export const Rows = ({ first = true, last = true, style, children }: RowsProps) => (
  <View style={[styles.card, first && styles.top, last && styles.bottom, style]}>
    {/* Every row has a line below it; the card cuts the last one off. */}
    <View style={last && styles.cut}>{children}</View>
  </View>
);

type RowProps = {
  /** 40 high, or an icon */
  picture?: ReactNode;
  title: string;
  /** for names of people and courses */
  isBold?: boolean;
  titleStyle?: StyleProp<TextStyle>;
  /** maximum lines of the title; 0 for no limit */
  lines?: number;
  /** stands right after the title */
  mark?: ReactNode;
  /** shown below the title */
  text?: string;
  textStyle?: StyleProp<TextStyle>;
  /** maximum lines of the text */
  textLines?: number;
  state?: ReactNode;
  /** makes the row a check box */
  checked?: boolean;
  /** replaces the arrow that marks a pressable row, or the check mark */
  control?: ReactNode;
  onPress?: () => void;
  onLongPress?: () => void;
  style?: StyleProp<ViewStyle>;
  /** tags and links under the text */
  children?: ReactNode;
};

const Mark = ({ checked }: { checked: boolean }) => (
  <View style={styles.still}>
    <CheckCircle isCircle size={20} checked={checked} />
  </View>
);

const Arrow = () => (
  <View style={styles.still}>
    <AppIcon.right size={sizes.MiddleIcon} color={colors.PLACEHOLDER} />
  </View>
);

/** A row of a list. The line below it starts where the text starts. */
export function Row({
  picture,
  title,
  isBold = false,
  titleStyle,
  lines = 1,
  mark,
  text,
  textStyle,
  textLines,
  state,
  checked,
  onPress,
  onLongPress,
  control = checked === undefined ? onPress && <Arrow /> : <Mark checked={checked} />,
  style,
  children,
}: RowProps) {
  const [pressed, setPressed] = useState(false);
  const Heading = isBold ? MainTitle : Title;
  return (
    <View style={[styles.row, style, pressed && styles.pressed]}>
      {(onPress || onLongPress) && (
        <CustomPressable
          style={behindContent}
          aria-label={title}
          {...(checked !== undefined && { role: 'checkbox', 'aria-checked': checked })}
          onPress={onPress}
          onLongPress={onLongPress}
          onPressIn={() => setPressed(true)}
          onPressOut={() => setPressed(false)}
        />
      )}
      {picture != null && <View style={styles.picture}>{picture}</View>}
      <View style={styles.lined}>
        <View style={styles.about}>
          <View style={styles.still}>
            <View style={styles.heading}>
              <Heading title={title} numberOfLines={lines} style={[styles.title, titleStyle]} />
              {mark}
            </View>
            <Desc text={text} numberOfLines={textLines} style={textStyle} />
          </View>
          {children != null && <View style={styles.tags}>{children}</View>}
        </View>
        {state != null && <View style={styles.still}>{state}</View>}
        {control}
      </View>
    </View>
  );
}

const GAP = sizes.WarpInRowDistance;
const styles = StyleSheet.create({
  card: { overflow: 'hidden', backgroundColor: colors.WHITE },
  top: { borderTopLeftRadius: sizes.MiddleRadius, borderTopRightRadius: sizes.MiddleRadius },
  bottom: { borderBottomLeftRadius: sizes.MiddleRadius, borderBottomRightRadius: sizes.MiddleRadius },
  cut: { marginBottom: -1 },
  row: { flexDirection: 'row', minHeight: 48, paddingLeft: GAP },
  pressed: { opacity: 0.6 },
  picture: { ...baseStyles.row_vc, pointerEvents: 'none', paddingVertical: GAP, marginRight: GAP },
  lined: {
    ...baseStyles.row_vc,
    pointerEvents: 'box-none',
    flex: 1,
    gap: GAP,
    paddingVertical: GAP,
    paddingRight: GAP,
    borderBottomWidth: 1,
    borderColor: colors.GRAY,
  },
  about: { pointerEvents: 'box-none', flex: 1, gap: 4 },
  still: { pointerEvents: 'none' },
  heading: { ...baseStyles.row_vc, gap: sizes.WarpInTextLineDistance },
  title: { flexShrink: 1, minWidth: 0 },
  tags: { ...baseStyles.row_vc, pointerEvents: 'box-none', flexWrap: 'wrap', gap: sizes.WarpInTextLineDistance },
});
