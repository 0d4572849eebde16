import { ScrollView, StyleSheet, Text, useWindowDimensions, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import type { DialogButton, DialogRecord } from '#/domain/dialog';
import { CustomPressable } from '../basics/CustomPressable';
import { IconButton } from '../basics/IconButton';
import { Desc, MainTitle } from '../basics/Text';
import { Layer } from './Layer';

type DialogProps = { dialog: Partial<DialogRecord>; onClose: () => void; inRow: boolean };

function Dialog({ dialog, onClose, inRow }: DialogProps) {
  const { visible = false, title = '', content = '', hideClose, actions = [] } = dialog;
  const screen = useWindowDimensions();
  const heading = title.trim() !== '';
  const body = content.trim() !== '';
  const dismiss = () => {
    onClose();
    dialog.onDismiss?.();
  };
  const press = ({ onPress }: DialogButton) => {
    onClose();
    onPress?.();
  };
  const buttons = (
    <View style={[inRow && styles.row, (heading || body) && styles.apart]}>
      {actions.map((action, index) => (
        <CustomPressable
          // biome-ignore lint/suspicious/noArrayIndexKey: buttons never change places, and two may share a text
          key={index}
          style={[styles.button, inRow ? [styles.share, index > 0 && styles.beside] : index > 0 && styles.below]}
          onPress={() => press(action)}
        >
          <Text style={[styles.label, action.style]}>{action.text}</Text>
        </CustomPressable>
      ))}
    </View>
  );
  return (
    <Layer open={visible} onClose={dismiss} level="dialog" label={`${title} ${content}`.trim() || '菜单'}>
      <View style={[styles.box, { width: Math.min(screen.width - 60, 340), maxHeight: screen.height * 0.8 }]}>
        {heading && (
          <View style={styles.heading}>
            <MainTitle title={title} style={styles.title} />
            {!hideClose && (
              <IconButton icon="close" label="关闭" color={colors.PLACEHOLDER} style={styles.cross} onPress={dismiss} />
            )}
          </View>
        )}
        <ScrollView style={styles.scroller}>
          {body && <Desc text={content} style={[styles.content, !heading && styles.withoutHeading]} />}
          {!inRow && buttons}
        </ScrollView>
        {/* However long the text is, its answers stay in view. */}
        {inRow && buttons}
      </View>
    </Layer>
  );
}

type CustomAlertDialogProps = { alertDialog?: Partial<DialogRecord>; clearAlertDialog?: () => void };

/** The app-wide dialog. Without a title and a text it is a menu; so is a question with three or more answers. */
export function CustomAlertDialog({ alertDialog = {}, clearAlertDialog = () => {} }: CustomAlertDialogProps) {
  const { title = '', content = '', actions = [] } = alertDialog;
  const inRow = actions.length <= 2 && `${title}${content}`.trim() !== '';
  return <Dialog dialog={alertDialog} onClose={clearAlertDialog} inRow={inRow} />;
}

type LearnRecordDialogProps = { learnDialog?: Partial<DialogRecord>; clearLearnDialog?: () => void };

export const LearnRecordDialog = ({ learnDialog = {}, clearLearnDialog = () => {} }: LearnRecordDialogProps) => (
  <Dialog dialog={learnDialog} onClose={clearLearnDialog} inRow />
);

const LINE = { borderColor: colors.LimitGRAY };
const styles = StyleSheet.create({
  box: { backgroundColor: colors.WHITE, borderRadius: sizes.MiddleRadius, overflow: 'hidden' },
  heading: { ...baseStyles.row_hc_vc, paddingTop: 18, paddingHorizontal: 44 },
  title: { textAlign: 'center' },
  cross: { position: 'absolute', right: 12, top: 12 },
  scroller: { flexGrow: 0, flexShrink: 1 },
  content: {
    paddingHorizontal: 20,
    paddingTop: 10,
    textAlign: 'center',
    fontSize: sizes.TitleFont,
    lineHeight: 22,
    color: colors.MIDDLEBLACK,
  },
  withoutHeading: { paddingTop: 24 },
  apart: { marginTop: 18, borderTopWidth: 1, ...LINE },
  row: { flexDirection: 'row' },
  share: { flex: 1 },
  button: { ...baseStyles.row_hc_vc, minHeight: 48, paddingHorizontal: 10 },
  beside: { borderLeftWidth: 1, ...LINE },
  below: { borderTopWidth: 1, ...LINE },
  label: { fontSize: sizes.MainTitleFont, color: colors.BLUE, textAlign: 'center' },
});
