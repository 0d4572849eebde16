/*
 * Provides the parts that dialogs are put together from. The card sits in a layer, takes its size
 * from the app's size and draws the heading; the body scrolls, and the buttons share a row at the
 * foot. That row tells its buttons through a context whether they are flush, so a dialog sets this
 * once and not on each button.
 */
import { type ComponentProps, createContext, type ReactNode, useContext } from 'react';
import { ScrollView, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { useAppSize } from '../basics/AppColumn';
import { BUTTON_SIZE, BUTTON_TYPE, Button } from '../basics/Button';
import { balancedLines, balancedLinesStyle } from '../basics/balancedLines';
import { IconButton } from '../basics/IconButton';
import { LineSeparator } from '../basics/LineSeparator';
import { Desc, MainTitle } from '../basics/Text';
import { Layer } from './Layer';

type DialogCardProps = Pick<ComponentProps<typeof Layer>, 'level' | 'onClose' | 'onBack' | 'label'> & {
  open?: boolean;
  /**
   * Also the label, unless one is given. A blank title draws no heading and therefore no close
   * button, even if cross is true.
   */
  title?: string;
  /** shows a close button in the heading, which does the same as a touch outside */
  cross?: boolean;
  headingStyle?: StyleProp<ViewStyle>;
  /** limited by the screen's height */
  minHeight?: number;
  /**
   * Applied after the computed size, so it can replace the width and the height limits.
   */
  style?: StyleProp<ViewStyle>;
  children: ReactNode;
};

/**
 * The card of every dialog. It never outgrows the screen: long content belongs in a `DialogBody` or a list, which
 * scroll.
 */
export function DialogCard({
  open = true,
  title = '',
  label = title,
  onClose,
  onBack,
  cross = onClose !== undefined,
  level,
  headingStyle,
  minHeight = 0,
  style,
  children,
}: DialogCardProps) {
  const app = useAppSize();
  const maxHeight = app.height * 0.8;
  // An app of 360 by 600 gives a width of 320 and a maximum height of 480; on wide screens the
  // width stops at 480. The minimum is capped as well, because in layout a minimum wins over a
  // maximum and would push the card past its limit.
  const size = { width: Math.min(app.width - 40, 480), maxHeight, minHeight: Math.min(minHeight, maxHeight) };
  return (
    <Layer open={open} onClose={onClose} onBack={onBack} level={level} label={label}>
      <View style={[styles.card, size, style]}>
        {title.trim() !== '' && (
          <>
            <View style={[styles.heading, headingStyle]}>
              <MainTitle title={title} style={[styles.title, balancedLinesStyle]} {...balancedLines} />
              {cross && (
                <IconButton
                  icon="close"
                  label="关闭"
                  color={colors.MIDDLEBLACK}
                  hitSlop={0}
                  style={styles.cross}
                  onPress={onClose}
                />
              )}
            </View>
            <LineSeparator />
          </>
        )}
        {children}
      </View>
    </Layer>
  );
}

/**
 * In a body, the style goes to the scrolled content and not to the scroller, so its padding
 * scrolls along.
 */
type DialogBodyProps = { style?: StyleProp<ViewStyle>; children: ReactNode };

/** What the dialog says or asks for. */
export const DialogBody = ({ style, children }: DialogBodyProps) => (
  <ScrollView style={styles.scroller} contentContainerStyle={[styles.body, style]} keyboardShouldPersistTaps="handled">
    {children}
  </ScrollView>
);

/**
 * An empty text renders nothing, unless emptyHide is false.
 */
export const DialogText = ({ style, ...rest }: ComponentProps<typeof Desc>) => (
  <Desc style={[styles.text, balancedLinesStyle, style]} {...balancedLines} {...rest} />
);

/**
 * A button outside of DialogButtons gets false, and so the tall, round form.
 */
const FlushContext = createContext(false);

type DialogButtonsProps = DialogBodyProps & {
  /** fills the card's lower edge, with lines between the buttons: for questions, not for forms */
  flush?: boolean;
};

/** The dialog's answers, side by side at its foot. */
export const DialogButtons = ({ flush = false, style, children }: DialogButtonsProps) => (
  <FlushContext value={flush}>
    <View style={[flush ? styles.flushButtons : styles.buttons, style]}>{children}</View>
  </FlushContext>
);

type DialogButtonProps = ComponentProps<typeof Button> & {
  /** outlined, for cancel and close */
  secondary?: boolean;
};

/**
 * The remaining props come last, so a type passed by the caller replaces the one that secondary
 * has chosen. The alert dialog gets its yellow button this way. The style is taken out first,
 * since it has to be merged and not replaced.
 */
export function DialogButton({ secondary = false, style, ...rest }: DialogButtonProps) {
  const flush = useContext(FlushContext);
  return (
    <Button
      type={secondary ? BUTTON_TYPE.SECONDARY : BUTTON_TYPE.PRIMARY}
      ghost={secondary}
      size={flush ? FLUSH_SIZE : BUTTON_SIZE.TALL}
      round={!flush}
      style={[styles.button, flush && secondary && styles.flushQuiet, style]}
      {...rest}
    />
  );
}

/**
 * Changes only the height and keeps the other values of the tall size. It may stand below the
 * component, which reads it only when it renders.
 */
const FLUSH_SIZE = { ...BUTTON_SIZE.TALL, height: 45 };

/**
 * The scroller doesn't grow but may shrink: it is as high as its content until the card reaches
 * its maximum height, then gives way so that the buttons stay visible. The card hides its
 * overflow, or flush buttons would stick out of its rounded corners.
 */
const styles = StyleSheet.create({
  card: { flexShrink: 1, borderRadius: sizes.BigRadius, backgroundColor: colors.WHITE, overflow: 'hidden' },
  heading: { ...baseStyles.row_hc_vc, minHeight: 48, paddingHorizontal: 44, paddingVertical: 8 },
  title: { flexShrink: 1, minWidth: 0, textAlign: 'center' },
  cross: { ...baseStyles.row_hc_vc, position: 'absolute', top: 2, right: 2, width: 44, height: 44 },
  scroller: { flexGrow: 0, flexShrink: 1 },
  body: { paddingHorizontal: 16, paddingTop: 16, paddingBottom: 8, gap: 8 },
  text: { fontSize: sizes.TitleFont, lineHeight: 22 },
  buttons: { flexDirection: 'row', gap: 12, paddingHorizontal: 16, paddingTop: 8, paddingBottom: 16 },
  // The background shows as lines between and above the buttons.
  flushButtons: { flexDirection: 'row', gap: 1, paddingTop: 1, backgroundColor: colors.LimitGRAY },
  button: { flexGrow: 1, flexShrink: 1, flexBasis: 0 },
  flushQuiet: { borderWidth: 0, backgroundColor: colors.WHITE },
});
