import { ScrollView, StyleSheet, Text } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import type { DialogButton as Answer, DialogRecord } from '#/domain/dialog';
import { useAppSize } from '../basics/AppColumn';
import { BUTTON_TYPE } from '../basics/Button';
import { CustomPressable } from '../basics/CustomPressable';
import { DialogBody, DialogButton, DialogButtons, DialogCard, DialogText } from './DialogCard';

type DialogProps = { dialog: Partial<DialogRecord>; onClose: () => void; inRow: boolean };

/** The answer that goes on is asked for in yellow, which can't be read as text: it becomes the button's ground. */
const goesOn = ({ style }: Answer) => StyleSheet.flatten(style)?.color === colors.YELLOW;

function Dialog({ dialog, onClose, inRow }: DialogProps) {
  const { visible = false, title = '', content = '', hideClose, actions = [] } = dialog;
  const press = ({ onPress }: Answer) => {
    onClose();
    onPress?.();
  };
  const dismiss = () => {
    onClose();
    dialog.onDismiss?.();
  };
  const headed = title.trim() !== '';
  const told = content.trim() !== '';
  return (
    <DialogCard
      open={visible}
      onClose={dismiss}
      cross={!hideClose}
      level="dialog"
      title={title}
      label={`${title} ${content}`.trim() || '菜单'}
    >
      {told && (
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
              {...(goesOn(action)
                ? { type: BUTTON_TYPE.YELLOW }
                : { quiet: true, textStyle: [styles.blue, action.style] })}
              onPress={() => press(action)}
            />
          ))}
        </DialogButtons>
      ) : (
        <Menu actions={actions} press={press} share={told ? 0.4 : 0.8} headed={headed} />
      )}
    </DialogCard>
  );
}

const ROW = 48;
const HEADING = 49;

type MenuProps = {
  actions: Answer[];
  press: (action: Answer) => void;
  /** of the screen's height, together with the heading */
  share: number;
  headed: boolean;
};

/** Answers one below the other. If they don't all find room, the last one in sight is cut: so one sees there are more. */
function Menu({ actions, press, share, headed }: MenuProps) {
  const room = useAppSize().height * share - (headed ? HEADING : 0);
  const fitting = Math.floor(room / ROW - 0.5) + 0.5;
  const maxHeight = actions.length * ROW > room ? fitting * ROW : undefined;
  return (
    <ScrollView style={[styles.menu, { maxHeight }]}>
      {actions.map((action, index) => (
        <CustomPressable
          // biome-ignore lint/suspicious/noArrayIndexKey: as above
          key={index}
          style={[styles.row, index > 0 && styles.line, goesOn(action) && styles.yellow]}
          onPress={() => press(action)}
        >
          <Text style={[styles.label, action.style, goesOn(action) && styles.dark]}>{action.text}</Text>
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
  row: { ...baseStyles.row_hc_vc, minHeight: ROW, paddingHorizontal: 16 },
  line: { borderTopWidth: 1, borderTopColor: colors.LimitGRAY },
  label: { fontSize: sizes.MainTitleFont, color: colors.BLUE, textAlign: 'center' },
  yellow: { backgroundColor: colors.YELLOW },
  dark: { color: colors.LIGHTBLACK },
});
