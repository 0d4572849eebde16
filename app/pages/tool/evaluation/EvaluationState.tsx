/*
 * Shows the state of an evaluation as a coloured tag, worked out from the item and the `now` of
 * the caller, so a new `now` is enough to update it.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles } from '#/assets/theme';
import { Desc, StateTag } from '#/components';
import { type Evaluation, getEvaluationStatus } from '#/domain/evaluation';

/** The current state of an activity. */
export function EvaluationState({ item, now }: { item: Evaluation; now: number }) {
  const { title, color } = getEvaluationStatus(item, now);
  return (
    <View style={styles.state}>
      <Desc text="活动状态：" />
      <StateTag text={title} color={color} />
    </View>
  );
}

const styles = StyleSheet.create({ state: baseStyles.row_vc });
