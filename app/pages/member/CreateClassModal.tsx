/*
 * Shows a card that asks for a class name, checks it against the classes in the store and creates
 * the class. NewNameCard gets the three steps as functions: one limits the typed text, one
 * validates it and one sends it.
 */
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { baseStyles, colors } from '#/assets/theme';
import { AppIcon, NewNameCard } from '#/components';
import { CLASS_NAME, classNameProblem } from '#/domain/classes';
import { ensure, limitText } from '#/feedback/checks';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

type CreateClassModalProps = { group_id: string; onCreated?: () => void; onClose: () => void };

/** Asks for the name of a new teaching class of the current course. It shows as long as it is mounted. */
export function CreateClassModal({ group_id, onCreated, onClose }: CreateClassModalProps) {
  // Needed for the check of duplicates: with 一班 in this list, a second 一班 is refused.
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  // The blank check comes first and && stops there, so a blank name gives one message and not two.
  // The fallback '' only satisfies the type, because ensure has nothing to report when there is no
  // problem.
  const fits = (name: string) => {
    const problem = classNameProblem(name, classes);
    return ensure(name.trim() !== '', '班级名称不能为空') && ensure(!problem, problem ?? '');
  };
  // onCreated runs only after a success, while the answer goes back to the card in either case.
  const create = async (class_name: string) => {
    const answer = await dispatchAsync(HomeActions.createClass({ group_id, class_name }));
    if (answer?.success) onCreated?.();
    return answer;
  };
  return (
    <NewNameCard
      title="新增教学班"
      placeholder="请输入班级名称"
      truncate={(name) => limitText(name, CLASS_NAME.max, '班级名称不能超过255个字符')}
      validate={fits}
      onCreate={create}
      onClose={onClose}
    >
      <View style={styles.picture}>
        <AppIcon.create_class size={40} color={colors.BLUE} />
      </View>
    </NewNameCard>
  );
}

const styles = StyleSheet.create({
  picture: {
    ...baseStyles.row_hc_vc,
    alignSelf: 'center',
    width: 72,
    height: 72,
    marginBottom: 8,
    borderRadius: 12,
    backgroundColor: colors.LIGHTBLUE,
  },
});
