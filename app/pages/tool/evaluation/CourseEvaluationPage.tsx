/*
 * Lists the evaluations of the current course and opens the page that suits the user. The role
 * selects both the request and the button of a row: students go to the form itself, others to the
 * results. One `now` is shared by the state tags, the buttons and the route parameters, so they
 * agree with each other within a render.
 */
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { BUTTON_SIZE, Button, Desc, Header, MainTitle, PageContainer, PagedList, useNow, useQuery } from '#/components';
import { daysOf, type Evaluation, isOver, isRunning, termOf } from '#/domain/evaluation';
import { STUDENT } from '#/domain/roles';
import { QMApi } from '#/net/api';
import { push } from '#/session/navigation';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { EvaluationState } from './EvaluationState';

type EvaluationsQuery = { isStudent: boolean; userId: string; siteId: string; schoolId: string };
/**
 * The same user id is sent as the participant for a student, but as the person being evaluated for
 * anybody else.
 */
const loadEvaluations = ({ isStudent, userId, siteId, schoolId }: EvaluationsQuery) =>
  isStudent
    ? QMApi.getEvaluationActiveList({ participationUserId: userId, siteId }, { schoolId })
    : QMApi.getBeEvaluationActiveList({ evaluatedUserId: userId, siteId }, { schoolId });

/** Evaluations of teaching: those in which a student takes part, or those about the teacher. */
export default function CourseEvaluationPage() {
  const isStudent = useSelector(userRoleSelector) === STUDENT;
  const userId = useSelector(({ auth }: RootState) => auth.user.userId);
  const { site_id: siteId, school_id: schoolId = '' } = useSelector(({ home }: RootState) => home.course);
  // The user id may arrive after the page has opened. Without it or the site id there is no query,
  // as the request could not say whose evaluations are wanted.
  const query = userId && siteId ? { isStudent, userId, siteId, schoolId } : undefined;
  const { data, ...pager } = useQuery(loadEvaluations, query);

  const now = useNow();
  // The listed item does not say who fills in the form, so the user's id is added here. An
  // evaluation that is not running opens as a preview.
  const fillIn = (item: Evaluation) =>
    push('courseEvaluationDetail', {
      item: { ...item, participationUserId: userId },
      isPreview: !isRunning(item, now),
      title: '评教详情',
    });
  const showResults = (item: Evaluation) =>
    push('courseEvaluationBuild', { item, unStart: isOver(item, now), title: item.title });
  /** The button of a row, if it has one. */
  const action = (item: Evaluation) => {
    // Users who are not students get the results button in every state of the evaluation.
    if (!isStudent) return { text: '查看', open: showResults };
    if (isOver(item, now)) return;
    // An evaluation that is over has returned above, so 去查看 is for one that is neither running nor
    // over. The test is the same as in `fillIn`, which keeps the text and the preview mode in
    // step.
    return { text: isRunning(item, now) ? '去评教' : '去查看', open: fillIn };
  };
  return (
    <PageContainer>
      <Header title={isStudent ? '学生评教' : '查看学生评教'} />
      <Desc text={`本课程参与的评教（${data?.length ?? '--'}）`} style={styles.count} />
      <PagedList
        data={data}
        keyExtractor={({ id }) => String(id)}
        renderItem={({ item }) => <EvaluationRow item={item} now={now} action={action(item)} />}
        pager={pager}
      />
    </PageContainer>
  );
}

type EvaluationRowProps = {
  item: Evaluation;
  now: number;
  /**
   * Without an action the row has no button and can't be opened.
   */
  action?: { text: string; open: (item: Evaluation) => void };
};

const EvaluationRow = ({ item, now, action }: EvaluationRowProps) => (
  <View style={styles.card}>
    <View style={styles.line}>
      <MainTitle title={item.activityName} numberOfLines={1} style={styles.name} />
      {action && (
        <Button text={action.text} size={BUTTON_SIZE.SMALL} style={styles.button} onPress={() => action.open(item)} />
      )}
    </View>
    <View style={styles.line}>
      <Desc text={`活动学期：${termOf(item)}`} />
      <EvaluationState item={item} now={now} />
    </View>
    <Desc text={daysOf(item)} style={styles.days} />
  </View>
);

/**
 * `days` is a coloured strip at the bottom of the card. Its margin of -12 cancels the card's
 * padding of 12, so the strip reaches the edges, and its own horizontal padding of 12 puts the
 * text back in line. The card's `overflow: 'hidden'` cuts the strip to the rounded corners.
 */
const styles = StyleSheet.create({
  count: { paddingHorizontal: sizes.WarpRowDistance, paddingTop: sizes.WarpRowDistance },
  card: { gap: 8, padding: 12, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE, overflow: 'hidden' },
  line: { ...baseStyles.row_hsb_vc, gap: 12, minHeight: 32 },
  name: { flexShrink: 1 },
  button: { paddingHorizontal: 14 },
  days: { margin: -12, marginTop: 0, paddingHorizontal: 12, paddingVertical: 6, backgroundColor: colors.LIGHTBLUE },
});
