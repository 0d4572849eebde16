import { ScrollView, StyleSheet, Text } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import type { DialogButton as Answer, DialogRecord } from '#/domain/dialog';
import { useAppSize } from '../basics/AppColumn';
import { BUTTON_TYPE } from '../basics/Button';
import { CustomPressable } from '../basics/CustomPressable';
import { DialogBody, DialogButton, DialogButtons, DialogCard, DialogText } from './DialogCard';

type DialogProps = { dialog: Partial<DialogRecord>; onClose: () => void; inRow: boolean };

/**
 * Callers mark the confirming answer with yellow text, which is hard to read: the button gets a yellow background
 * instead.
 */
const isConfirming = ({ style }: Answer) => StyleSheet.flatten(style)?.color === colors.YELLOW;

function Dialog({ dialog, onClose, inRow }: DialogProps) {
  const { visible = false, title = '', content = '', hideClose, actions = [] } = dialog;
  const onAnswer = ({ onPress }: Answer) => {
    onClose();
    onPress?.();
  };
  const dismiss = () => {
    onClose();
    dialog.onDismiss?.();
  };
  const hasTitle = title.trim() !== '';
  const hasText = content.trim() !== '';
  return (
    <DialogCard
      open={visible}
      onClose={dismiss}
      cross={!hideClose}
      level="dialog"
      title={title}
      label={`${title} ${content}`.trim() || '菜单'}
    >
      {hasText && (
        <DialogBody style={styles.body}>
          <DialogText text={content} style={styles.content} />
        </DialogBody>
      )}
      {inRow ? (
        <DialogButtons flush>
          {actions.map((action, index) => (
            <DialogButton
              // biome-ignore lint/suspicious/noArrayIndexKey: buttons never change places, and two may share a text
              key={index}
              text={action.text}
              {...(isConfirming(action)
                ? { type: BUTTON_TYPE.YELLOW }
                : { secondary: true, textStyle: [styles.blue, action.style] })}
              onPress={() => onAnswer(action)}
            />
          ))}
        </DialogButtons>
      ) : (
        <Menu actions={actions} onAnswer={onAnswer} maxShare={hasText ? 0.4 : 0.8} hasTitle={hasTitle} />
      )}
    </DialogCard>
  );
}

const ROW_HEIGHT = 48;
const TITLE_HEIGHT = 49;

type MenuProps = {
  actions: Answer[];
  onAnswer: (action: Answer) => void;
  /** the part of the screen's height that it may take, heading included */
  maxShare: number;
  hasTitle: boolean;
};

/** A vertical list of answers. If it has to scroll, the last visible one is cut in half to show that there are more. */
function Menu({ actions, onAnswer, maxShare, hasTitle }: MenuProps) {
  const available = useAppSize().height * maxShare - (hasTitle ? TITLE_HEIGHT : 0);
  const visibleRows = Math.floor(available / ROW_HEIGHT - 0.5) + 0.5;
  const maxHeight = actions.length * ROW_HEIGHT > available ? visibleRows * ROW_HEIGHT : undefined;
  return (
    <ScrollView style={[styles.menu, { maxHeight }]}>
      {actions.map((action, index) => (
        <CustomPressable
          // biome-ignore lint/suspicious/noArrayIndexKey: as above
          key={index}
          style={[styles.row, index > 0 && styles.line, isConfirming(action) && styles.yellow]}
          onPress={() => onAnswer(action)}
        >
          <Text style={[styles.label, action.style, isConfirming(action) && styles.dark]}>{action.text}</Text>
        </CustomPressable>
      ))}
    </ScrollView>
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

const styles = StyleSheet.create({
  body: { paddingTop: 20, paddingBottom: 20 },
  content: { textAlign: 'center' },
  blue: { color: colors.BLUE },
  menu: { flexGrow: 0, flexShrink: 0 },
  row: { ...baseStyles.row_hc_vc, minHeight: ROW_HEIGHT, paddingHorizontal: 16 },
  line: { borderTopWidth: 1, borderTopColor: colors.LimitGRAY },
  label: { fontSize: sizes.MainTitleFont, color: colors.BLUE, textAlign: 'center' },
  yellow: { backgroundColor: colors.YELLOW },
  dark: { color: colors.LIGHTBLACK },
});
