/*
 * Lets a reviewer score a course against a tree of criteria, flattened into one list that the
 * sheet, the score bar and the comment modal share. Edits stay in local state until the button
 * sends them all. Sending first fetches the latest scores and merges the local edits with them,
 * then submits the result and closes the screen if it was stored. While a submission runs, the
 * whole view is locked.
 */
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  Button,
  CustomPressable,
  CustomTabs,
  Desc,
  HtmlView,
  Locked,
  useSubmit,
  useUnsaved,
} from '#/components';
import { type AssessTemplateSystem, type BatchCourse, submissionOf } from '#/domain/assessment';
import { type Criterion, treeToFlat } from '#/domain/evaluation';
import { createFormMerge, mergeReviews } from '#/domain/formMerging';
import { isEqual } from '#/domain/json';
import { getMemberRole } from '#/domain/roles';
import { toast_info } from '#/feedback/toast';
import { t } from '#/i18n/t';
import { QMApi } from '#/net/api';
import { ScoreBar } from '#/parts/scoring/ScoreBar';
import { ScoreSheet } from '#/parts/scoring/ScoreSheet';
import { currentScreen } from '#/session/navigation';
import { userRoleSelector } from '#/state/selectors';
import { confirmMissingScores } from './confirmMissingScores';
import { ReviewDescModal } from './ReviewDescModal';

const page = 'home:renderContent.ReviewSpace.sub_page.courseReviewDetail.sub_page.reviewCourse.renderContent';
const texts = `${page}.ReviewCourse` as const;
const card = `${texts}.renderCard.ReviewCourseCard` as const;
const grid = `${texts}.renderContent.ReviewCourseGrid` as const;

/** For comparisons: a comment that was cleared equals a missing one. */
const marksOf = (items: Criterion[]) => items.map(({ score, scoreDescription = '' }) => ({ score, scoreDescription }));

type ReviewCourseProps = { template: AssessTemplateSystem; batchCourse: BatchCourse };

/** Two tabs: the score sheet of a course, and the scoring rules. All scores are sent together. */
export function ReviewCourse({ template, batchCourse }: ReviewCourseProps) {
  const role = useSelector(userRoleSelector);
  // The state initializer runs once, so this stays the list from the first render. It is the
  // baseline for both the merge and the check for unsaved edits, and a later template prop doesn't
  // change it.
  const [initialItems] = useState(() => treeToFlat(template.templateContentList));
  // Kept in state so that the merge function, and the starting point it was created with, last
  // across renders.
  const [mergeInto] = useState(() => createFormMerge({ items: initialItems }, mergeReviews));
  const [items, setItems] = useState(initialItems);
  // Compares scores and comments alone. Going from 80 to 90 and back to 80 therefore leaves
  // nothing unsaved.
  useUnsaved(!isEqual(marksOf(items), marksOf(initialItems)));
  // Set while the comment modal is open. It is the criterion as it was when its link was pressed;
  // change uses its id to find the current one.
  const [editedItem, setEditedItem] = useState<Criterion>();
  const { busy, submit } = useSubmit();

  // Works from the latest state, so that two changes in quick succession both survive. The
  // matching criterion is copied with the new fields laid over it, and the others keep their
  // identity.
  const change = ({ id }: Criterion, changed: Partial<Criterion>) =>
    setItems((before) => before.map((node) => (node.id === id ? { ...node, ...changed } : node)));
  // Reached through confirmMissingScores and submit, so missing scores have been dealt with before
  // anything is sent.
  const send = async () => {
    // Taken before the first await: the user may have moved on when the answer arrives, and close
    // must apply to this screen.
    const screen = currentScreen();
    // Scores may have been sent from another device since.
    const latest = await QMApi.getCourseAssessActivityDetail(batchCourse);
    // Without the latest scores there is nothing to merge with, and sending the local list alone
    // could overwrite what another device stored.
    if (!latest?.success) return;
    // Three states meet here: the initial items as the common start, the local items, and those
    // just loaded. Comparing with the start is what can tell a local edit from a score that
    // changed elsewhere.
    const merged = mergeInto({ items }, { items: treeToFlat(latest.data.templateContentList) });
    const submission = submissionOf(merged.items, template.id, batchCourse);
    const answer = await QMApi.getCourseAssessActivitySubmitScore(submission);
    // A successful response is not enough, because data has to be true as well. With success true
    // and data false, the user gets the failure toast.
    const isStored = answer?.success === true && answer.data === true;
    toast_info(t(`${texts}.onSubmitScore.${isStored ? 'toast1' : 'toast2'}`));
    // On failure the screen stays open and keeps the entered scores for another attempt.
    if (isStored) screen.close();
  };
  return (
    <Locked value={busy}>
      <CustomTabs source={[t(`${page}.tabs.0`), t(`${page}.tabs.1`)]}>
        <View style={styles.form}>
          <Desc text={t(`${texts}.renderHeader.title`, { name: getMemberRole(role) })} style={styles.band} />
          <ScrollView contentContainerStyle={styles.page} keyboardShouldPersistTaps="handled">
            <ScoreSheet
              name={template.systemName}
              items={items}
              label={t(`${card}.text1`)}
              textOf={() => t(`${card}.desc`)}
              onScore={(node, score) => change(node, { score })}
              controlOf={(node, title) => (
                <CustomPressable
                  hitSlop={12}
                  style={styles.link}
                  aria-label={`${title} ${t(`${card}.text2`)}`}
                  onPress={() => setEditedItem(node)}
                >
                  <Desc text={t(`${card}.text2`)} style={styles.blue} />
                  <AppIcon.right size={sizes.SmallIcon} color={colors.BLUE} />
                </CustomPressable>
              )}
            />
          </ScrollView>
          <ScoreBar text={t(`${grid}.text1`)} items={items}>
            <Button
              text={t(`${grid}.text3`)}
              busy={busy}
              style={styles.button}
              onPress={() => confirmMissingScores(items, () => submit(send))}
            />
          </ScoreBar>
        </View>
        <ScrollView contentContainerStyle={styles.page}>
          <View style={styles.rules}>
            <HtmlView html={template.description ?? ''} />
          </View>
        </ScrollView>
      </CustomTabs>
      {editedItem && (
        <ReviewDescModal
          text={editedItem.scoreDescription}
          onClose={() => setEditedItem(undefined)}
          onSubmit={(scoreDescription) => change(editedItem, { scoreDescription })}
        />
      )}
    </Locked>
  );
}

/**
 * Both tabs share the page style, so the sheet and the rules have the same outer spacing.
 */
const styles = StyleSheet.create({
  form: { flex: 1 },
  band: { paddingHorizontal: sizes.WarpRowDistance, paddingVertical: 8, backgroundColor: colors.LIGHT4BLUE },
  page: { padding: sizes.WarpRowDistance },
  link: { ...baseStyles.row_vc, gap: 2 },
  blue: { color: colors.BLUE },
  button: { width: 120, alignSelf: 'center' },
  rules: { padding: 12, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
});
