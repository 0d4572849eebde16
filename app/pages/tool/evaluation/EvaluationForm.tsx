/*
 * Lets a student score the criteria, write advice and submit, or shows the same content read-only.
 * Scores and advice live in this component's state, which starts from the stored result.
 * `useEvaluationSubmit` receives the current values on each render and decides whether input is
 * disabled. The score sheet and the score bar read the same `items`, so the total follows each
 * change.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button, CustomTextArea, Rows, SettingItem } from '#/components';
import {
  type Criterion,
  type EvaluationResult,
  type EvaluationTarget,
  type EvaluationTemplate,
  hasAdvice,
  needsAdvice,
  SUBMITTED,
  treeToFlat,
  withScores,
} from '#/domain/evaluation';
import type { Course } from '#/domain/records';
import { toast_info } from '#/feedback/toast';
import { ScoreBar } from '#/parts/scoring/ScoreBar';
import { ScoreSheet } from '#/parts/scoring/ScoreSheet';
import { useEvaluationSubmit } from './useEvaluationSubmit';

type EvaluationFormProps = {
  item: EvaluationTarget;
  course: Pick<Course, 'site_id' | 'school_id'>;
  template: EvaluationTemplate;
  /** as it was stored */
  result: EvaluationResult;
  /**
   * Fixes the content, whatever the stored status is.
   */
  isPreview: boolean;
  isStudent: boolean;
};

/** An evaluation form, which can be submitted once. If it closes before that, it is saved. */
export function EvaluationForm({ item, course, template, result, isPreview, isStudent }: EvaluationFormProps) {
  const { adviceTitle = '', templateContentList, systemName } = template;
  // The tree of criteria is flattened and given its stored scores on the first render only. A
  // later change of `template` or `result` would not reach these items, so both must be loaded
  // before the form mounts.
  const [items, setItems] = useState(() => withScores(treeToFlat(templateContentList), result));
  const [advice, setAdvice] = useState(result.advice);
  const isSubmitted = result.status === SUBMITTED;
  const { busy, disabled, submit } = useEvaluationSubmit({
    item,
    course,
    items,
    advice,
    isFixed: isPreview || isSubmitted,
  });

  // Only the criterion with the same id is replaced by a copy. An undefined `score` clears it,
  // which differs from giving 0 points.
  const onScore = (node: Criterion, score?: number) =>
    setItems((before) => before.map((one) => (one.id === node.id ? { ...one, score } : one)));
  const onSubmit = () => {
    // This comes before the check of `disabled`, as a submitted form is fixed too and the press
    // would otherwise be ignored without a word.
    if (isSubmitted) return toast_info('参评者评价结果已提交，不允许重复提交');
    if (disabled) return;
    // Advice of only spaces counts as empty. The trimmed text is used for this check alone; the
    // state keeps what was typed.
    if (needsAdvice(template) && !advice.trim()) return toast_info(`${adviceTitle}不能为空`);
    submit();
  };
  // With `handled`, a tap on a control works at once while the keyboard is open. `ScoreBar` is
  // outside the scroll view, so the total and the button stay in view.
  return (
    <>
      <ScrollView contentContainerStyle={styles.page} keyboardShouldPersistTaps="handled">
        <ScoreSheet
          name={systemName}
          items={items}
          label="评星"
          textOf={({ description = '暂无说明' }) => description}
          disabled={disabled}
          onScore={onScore}
        />
        {hasAdvice(template) && (
          <Rows>
            <SettingItem title={adviceTitle} isRequired={needsAdvice(template)} arrow={false} last>
              <CustomTextArea
                value={advice}
                placeholder={`请输入${adviceTitle}`}
                isDisabled={disabled}
                onChangeText={setAdvice}
                marginBottom={6}
              />
            </SettingItem>
          </Rows>
        )}
      </ScrollView>
      <ScoreBar text="当前评教得分：" items={items}>
        {isStudent && (
          <Button
            text="提交"
            type={disabled ? BUTTON_TYPE.GRAY : BUTTON_TYPE.YELLOW}
            busy={busy}
            style={styles.button}
            onPress={onSubmit}
          />
        )}
      </ScoreBar>
    </>
  );
}

const styles = StyleSheet.create({
  page: { gap: sizes.ListWarpInColumnDistance, padding: sizes.WarpRowDistance },
  button: { width: 120, alignSelf: 'center' },
});
