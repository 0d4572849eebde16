import { useState } from 'react';
import { ScrollView, StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { BottomBar, BUTTON_TYPE, Button, CustomTextArea, Desc, SettingItem } from '#/components';
import {
  assembleTitle,
  type Criterion,
  type Evaluated,
  type EvaluationResult,
  type EvaluationTemplate,
  hasAdvice,
  isScored,
  needsAdvice,
  SUBMITTED,
  totalOf,
  treeToFlat,
  withScores,
} from '#/domain/evaluation';
import type { Course } from '#/domain/records';
import { toast_info } from '#/feedback/toast';
import { EvaluationCourseCard, EvaluationCourseGrid } from './EvaluationCourseCard';
import { useSending } from './useSending';

type EvaluationFormProps = {
  item: Evaluated;
  course: Pick<Course, 'site_id' | 'school_id'>;
  template: EvaluationTemplate;
  /** as it was stored */
  result: EvaluationResult;
  isPreview: boolean;
  isStudent: boolean;
};

/** What is filled in is saved when the form closes, and submitted once. */
export function EvaluationForm({ item, course, template, result, isPreview, isStudent }: EvaluationFormProps) {
  const { adviceTitle = '', templateContentList, systemName = '' } = template;
  const [items, setItems] = useState(() => withScores(treeToFlat(templateContentList), result));
  const [advice, setAdvice] = useState(result.advice ?? '');
  const isSubmitted = result.status === SUBMITTED;
  const { busy, disabled, submit } = useSending({ item, course, items, advice, isFixed: isPreview || isSubmitted });

  const onGradeChange = (node: Criterion, score: number) =>
    setItems((before) => before.map((one) => (one.id === node.id ? { ...one, score } : one)));
  const onSubmit = () => {
    if (isSubmitted) return toast_info('参评者评价结果已提交，不允许重复提交');
    if (disabled) return;
    if (needsAdvice(template) && !advice.trim()) return toast_info(`${adviceTitle}不能为空`);
    submit();
  };
  return (
    <>
      <ScrollView contentContainerStyle={styles.page} keyboardShouldPersistTaps="handled">
        <EvaluationCourseGrid title={`${systemName}（总分:${templateContentList[0]?.contentValue ?? 0}）`}>
          {items.filter(isScored).map((node) => (
            <EvaluationCourseCard
              key={node.id}
              item={node}
              title={assembleTitle(items, node, [node.content ?? '']).join('→')}
              disabled={disabled}
              onGradeChange={onGradeChange}
            />
          ))}
        </EvaluationCourseGrid>
      </ScrollView>
      {hasAdvice(template) && (
        <SettingItem title={adviceTitle} isRequired={needsAdvice(template)} arrow={false} last>
          <CustomTextArea
            value={advice}
            placeholder={`请输入${adviceTitle}`}
            isDisabled={disabled}
            onChangeText={setAdvice}
            marginBottom={6}
          />
        </SettingItem>
      )}
      <BottomBar>
        <View style={styles.score}>
          <Desc text="当前评教得分：" />
          <Text style={styles.total}>{totalOf(items)}</Text>
          <Desc text=" 分" />
        </View>
        {isStudent && (
          <Button
            text="提交"
            type={disabled ? BUTTON_TYPE.GRAY : BUTTON_TYPE.YELLOW}
            busy={busy}
            style={styles.button}
            onPress={onSubmit}
          />
        )}
      </BottomBar>
    </>
  );
}

const styles = StyleSheet.create({
  page: { padding: sizes.WarpRowDistance },
  score: { ...baseStyles.row_vc, flex: 1, height: 44 },
  total: { fontSize: 18, fontWeight: 'bold', color: colors.RED },
  button: { width: 120, alignSelf: 'center' },
});
