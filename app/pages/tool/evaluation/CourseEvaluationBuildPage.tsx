/*
 * Shows the head counts, state and days of one evaluation activity, followed by one row per
 * participant result. All of it comes from the route parameters, so this page sends no request for
 * it. With `unStart` the summary card stands alone; otherwise the same card scrolls along as the
 * header of the list. Pressing a row opens the filled-in form as a preview.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { Desc, Header, PageContainer, PagedList, Row, Title, useNow } from '#/components';
import { daysOf, type ParticipantResult, termOf } from '#/domain/evaluation';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import type { RootState } from '#/state';
import { EvaluationState } from './EvaluationState';

/** The results of an evaluation, without the names of the students. */
export default function CourseEvaluationBuildPage({ route }: NativeStackScreenProps<Routes, 'courseEvaluationBuild'>) {
  const { item: activity, unStart } = route.params;
  // The defaults only replace undefined, so an activity without counts shows 0人 in all three
  // places.
  const { participationNum = 0, finishEvaluationNum = 0, unFinishEvaluationNum = 0 } = activity;
  const course = useSelector(({ home }: RootState) => home.course.name);
  const now = useNow();
  // The detail page loads a form by the activity's id, so the result's own id is replaced. If the
  // result has no `evaluationActivityId`, the id of the listed activity is used.
  const open = (result: ParticipantResult) =>
    push('courseEvaluationDetail', {
      item: { ...result, termCode: activity.termCode, id: result.evaluationActivityId ?? activity.id },
      isPreview: true,
      title: '评教详情',
    });
  const card = (
    <View style={styles.card}>
      <Desc text={`学期：${termOf(activity)}`} />
      <View style={styles.counts}>
        <Desc text={`应评人数：${participationNum}人`} />
        <Desc text={`已评人数：${finishEvaluationNum}人`} />
        <Desc text={`未评人数：${unFinishEvaluationNum}人`} />
      </View>
      <EvaluationState item={activity} now={now} />
      <Desc text={daysOf(activity)} />
    </View>
  );
  // Rows are numbered from 1 while the tint goes by the index from 0, so rows 1, 3 and 5 are
  // tinted. A missing result list gives an empty list, and a missing score is shown as 0.
  return (
    <PageContainer>
      <Header title={activity.activityName} />
      {unStart ? (
        <View style={styles.alone}>{card}</View>
      ) : (
        <PagedList
          inCard
          ListHeaderComponent={card}
          ListHeaderComponentStyle={styles.above}
          data={activity.participantResultList ?? []}
          keyExtractor={({ id }) => String(id)}
          renderItem={({ item, index }) => (
            <Row
              title={`${index + 1} ${course ?? ''}`}
              state={<Title title={item.score ?? 0} />}
              style={index % 2 === 0 && styles.tinted}
              onPress={() => open(item)}
            />
          )}
        />
      )}
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  card: { gap: 8, padding: 12, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  counts: baseStyles.row_hsb_vc,
  alone: { padding: sizes.WarpRowDistance },
  above: { marginBottom: sizes.ListWarpInColumnDistance },
  tinted: { backgroundColor: colors.LIGHTBLUE },
});
