/*
 * Lets a supervisor grade the criteria of a template and add an overall impression, advice and
 * pictures. The form opens from the stored feedback, and that first state is kept as the reference
 * for detecting unsaved changes and for merging. Before an existing feedback is saved, its latest
 * state is fetched and combined with the entries made here, and the result is sent. The criteria
 * form a tree, which Indicators walks recursively while the form supplies the select box for its
 * leaves.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { colors, sizes } from '#/assets/theme';
import {
  BarButton,
  BottomBar,
  CustomSelect,
  CustomTextArea,
  ImagePickerGrid,
  Locked,
  MainTitle,
  SectionCard,
  Title,
  useForm,
  useSubmit,
  useUnsaved,
} from '#/components';
import { formatDate } from '#/domain/dates';
import { createFormMerge, mergeFeedback } from '#/domain/formMerging';
import { isEqual } from '#/domain/json';
import {
  type FeedbackForm as Form,
  feedbackBody,
  gradeOf,
  type Indicator,
  isComplete,
  openForm,
  type SupervisorResult,
  type SupervisorTemplate,
  withGrade,
} from '#/domain/supervision';
import { limitText } from '#/feedback/checks';
import { toast_info, toast_success } from '#/feedback/toast';
import { QMApi } from '#/net/api';
import { currentScreen } from '#/session/navigation';
import type { RootState } from '#/state';
import { feedbackNow } from './feedbackNow';

const MAX_ADVICE_LENGTH = 2000;
const MAX_PICTURES = 8;
const DATE_TIME_FORMAT = 'YYYY-MM-DD HH:mm:ss';
/**
 * `as const` keeps textAlign as the literal 'left' instead of a plain string, so the object can be
 * spread into a prop with a narrower type.
 */
const selectProps = { height: 40, color: colors.BLACK, textAlign: 'left' } as const;

/** For comparisons: an advice that was cleared equals a missing one. */
const normalized = ({ supervisorAdvice = '', ...rest }: Form) => ({ ...rest, supervisorAdvice });

type FeedbackFormProps = {
  template: SupervisorTemplate;
  /** undefined for a new one */
  feedback?: SupervisorResult;
  siteId: string;
  disabled: boolean;
};

/** Grades for the school's criteria, with an overall impression, advice and pictures. */
export function FeedbackForm({ template, feedback, siteId, disabled }: FeedbackFormProps) {
  const { userId, fileCapacity } = useSelector((state: RootState) => state.auth.user);
  // Used for the first state and again for the latest one on saving, so both sides of the merge
  // have the same shape.
  const open = (stored?: SupervisorResult) => openForm(template, stored, QMApi.ossSeeSignUrl);
  // Held in state so that it stays the same object across renders. If it were rebuilt later, both
  // the comparison for unsaved changes and the merge would lose their starting point.
  const [initial] = useState(() => open(feedback));
  // Created once from the same starting state, since the merge has to know what the form looked
  // like before it was edited.
  const [mergeInto] = useState(() => createFormMerge(initial, mergeFeedback));
  const [form, setField, setForm] = useForm(initial);
  const [isUploading, setUploading] = useState(false);
  // A running upload counts as unsaved, because its picture joins the form only when it has
  // finished.
  useUnsaved(isUploading || !isEqual(normalized(form), normalized(initial)));
  // Stays false until the first attempt to submit, so an untouched form does not open with red
  // fields.
  const [showsMissing, setShowsMissing] = useState(false);
  const { busy, submit } = useSubmit();
  const { templateContentList, templateIndicatorGradeContentList: grades } = template;
  const { comprehensiveScore, supervisorAdvice, pictures } = form;

  const addPicture = ({ url, created_at }: { url: string; created_at?: string }) => {
    // Drops the query part, so 'a.png?x=1' is stored as 'a.png'.
    const address = url.replace(/\?.*/, '');
    // Without a creation time from the upload, the present time is used. Either way it is
    // formatted like '2000-01-31 08:05:00'.
    const picture = {
      url: address,
      attachmentUrl: address,
      addTime: formatDate(created_at ?? Date.now(), DATE_TIME_FORMAT),
    };
    // Builds on the current state and not on the `form` of this render, so uploads that finish
    // close together do not overwrite each other's picture.
    setForm((current) => ({ ...current, pictures: [...current.pictures, picture] }));
  };
  const save = async () => {
    // Must be read before the first await, since the user may be on another screen by the time the
    // answers arrive.
    const screen = currentScreen();
    // It may have been changed on another device since.
    const latest = feedback && (await feedbackNow(feedback));
    // If the latest state cannot be fetched, nothing is sent and the form stays open with its
    // entries. Saving anyway could overwrite changes made elsewhere.
    if (feedback && !latest?.success) return;
    // The server refuses a feedback that was deleted, and says so.
    const merged = latest?.success && latest.data ? mergeInto(form, open(latest.data)) : form;
    // Built from the merged form, while `feedback` is still the one the form was opened with, or
    // undefined for a new one.
    const body = feedbackBody(merged, { siteId, supervisorUserId: userId, template, feedback });
    const answer = await QMApi.supervisorResult(body);
    // On failure the screen remains open, so the entries are kept for another try.
    if (!answer?.success) return;
    toast_success(feedback ? '修改成功' : '添加成功');
    screen.close();
  };
  const onSubmit = () => {
    // Set before the check, so that a refused attempt marks the criteria without a grade. The
    // marks follow the form and vanish one by one as grades are chosen.
    setShowsMissing(true);
    if (isComplete(form)) submit(save);
    else toast_info('请完成必填项再提交');
  };

  return (
    <Locked value={busy}>
      <ScrollView contentContainerStyle={styles.page} keyboardShouldPersistTaps="handled">
        <SectionCard title="指标">
          <Indicators
            list={templateContentList}
            depth={0}
            renderGrade={({ id, content }) => {
              // The grade is looked up by the id of the criterion, and the select stores the id of
              // the grade. The overall impression further down stores the text of a grade instead,
              // so the two values are not interchangeable.
              const grade = gradeOf(form, id);
              const isMissing = showsMissing && !grade;
              return (
                <CustomSelect
                  title={content}
                  data={grades.map((one) => ({ label: one.content, value: one.id }))}
                  value={grade}
                  disabled={disabled}
                  {...selectProps}
                  width="100%"
                  {...(isMissing && { borderColor: colors.RED, placeholderTextColor: colors.RED })}
                  onValueChange={(value) => setForm((current) => withGrade(current, id, value))}
                />
              );
            }}
          />
        </SectionCard>
        <SectionCard
          title="总体印象"
          control={
            <CustomSelect
              title="总体印象"
              data={grades.map(({ content }) => ({ label: content, value: content }))}
              value={comprehensiveScore}
              disabled={disabled}
              {...selectProps}
              onValueChange={setField('comprehensiveScore')}
            />
          }
        />
        <SectionCard title="意见描述">
          <CustomTextArea
            height={120}
            placeholder="请填写您的反馈意见"
            value={supervisorAdvice ?? ''}
            isDisabled={disabled}
            onChangeText={(text) =>
              setField('supervisorAdvice')(limitText(text, MAX_ADVICE_LENGTH, `反馈意见不能超过${MAX_ADVICE_LENGTH}字`))
            }
          />
        </SectionCard>
        <SectionCard title={`听课记录（${pictures.length}）`}>
          <ImagePickerGrid
            selectImages={pictures}
            disabled={disabled}
            maxNum={MAX_PICTURES}
            fileLimit={fileCapacity?.perFileSize}
            onUpload={addPicture}
            onBusy={setUploading}
            onDelete={(picture) =>
              setForm((current) => ({ ...current, pictures: current.pictures.filter((one) => one !== picture) }))
            }
          />
        </SectionCard>
      </ScrollView>
      {!disabled && (
        <BottomBar>
          <BarButton text="提交反馈" busy={busy || isUploading} onPress={onSubmit} />
        </BottomBar>
      )}
    </Locked>
  );
}

type IndicatorsProps = {
  list: Indicator[];
  depth: number;
  /**
   * Called for criteria without children; headings get no select box. Passing it down keeps the
   * form's state out of the recursion.
   */
  renderGrade: (indicator: Indicator) => React.ReactElement;
};

/** The criteria under their headings, indented by level. */
const Indicators = ({ list, depth, renderGrade }: IndicatorsProps) =>
  list.map((indicator) => {
    const { id, content, childList } = indicator;
    // Measured from the left edge of the card, not from the parent. The group around the children
    // has no margin of its own, so a criterion at depth 2 is indented by exactly two steps and
    // nothing adds up.
    const style = { marginLeft: depth * sizes.TitleFont };
    // An empty childList marks a leaf that is graded. Anything else is a heading, and its children
    // are drawn one level deeper.
    return childList.length ? (
      <View key={id} style={styles.group}>
        <MainTitle title={content} style={[styles.heading, style]} />
        <Indicators list={childList} depth={depth + 1} renderGrade={renderGrade} />
      </View>
    ) : (
      <View key={id} style={[styles.graded, style]}>
        <Title title={content} />
        {renderGrade(indicator)}
      </View>
    );
  });

const styles = StyleSheet.create({
  page: { gap: sizes.ListWarpInColumnDistance, padding: sizes.WarpRowDistance },
  group: { gap: sizes.WarpInItemLineDistance },
  heading: { fontSize: sizes.TitleFont },
  graded: { gap: 6 },
});
