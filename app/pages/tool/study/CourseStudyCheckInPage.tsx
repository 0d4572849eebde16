/*
 * Shows a student's check-ins in a course, latest first, below a summary and a filter by status.
 * One query supplies everything: the summary, the choices of the filter and the rows are all
 * derived from its records on each render. The chosen status is the only state of the page, so
 * filtering needs no request.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { Desc, Header, PageContainer, PagedList, Row, SelectRow, StateTag, useQuery } from '#/components';
import { checkInSummary, countByStatus } from '#/domain/attendance';
import { getCheckInStatus } from '#/domain/classroom';
import { formatDate } from '#/domain/dates';
import { latestFirst } from '#/domain/order';
import { CHECK_IN_EVENTS } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { useCourseId } from '#/parts/course/useCourseId';

/**
 * Shares one list of values with the statuses from the records, so it has to differ from all of
 * them.
 */
const ALL = 0;

/** The check-ins of a student, with those they have missed. */
export default function CourseStudyCheckInPage() {
  const group_id = useCourseId();
  const { data, ...pager } = useQuery(HomeApi.registerStudent, { group_id }, { staleOn: CHECK_IN_EVENTS, group_id });
  const [status, setStatus] = useState(ALL);
  const records = data ?? [];
  const states = countByStatus(records).map(({ status: value, text: label }) => ({ label, value }));
  // `sort` works in place, but `filter` has made a new array by then, so the records held by the
  // query keep their order. With 5 records of which one is late, choosing 迟到 leaves one row.
  const shown = records.filter((one) => status === ALL || one.status === status).sort(latestFirst('start_time'));
  // Left out until the records have loaded, so that no summary of zero check-ins appears
  // meanwhile.
  const head = data && (
    <View style={styles.head}>
      <View style={styles.summary}>
        <Desc text={checkInSummary(data)} style={styles.words} />
      </View>
      <SelectRow
        name="选择签到状态"
        data={[{ label: '全部', value: ALL }, ...states]}
        value={status}
        onValueChange={setStatus}
        style={styles.filter}
        last
      />
    </View>
  );
  return (
    <PageContainer>
      <Header title="签到记录" />
      <PagedList
        inCard
        ListHeaderComponent={head}
        data={shown}
        keyExtractor={({ register_id }) => register_id}
        renderItem={({ item, index }) => {
          // The tint below goes by the position among the rows shown, so the stripes still
          // alternate after filtering.
          const { text, color } = getCheckInStatus(item.status);
          return (
            <Row
              title={formatDate(item.start_time, 'YYYY-MM-DD HH:mm:ss')}
              text={item.class_name}
              state={<StateTag text={text} color={color} />}
              style={index % 2 === 1 && styles.tinted}
            />
          );
        }}
        pager={pager}
      />
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  head: { gap: sizes.ListWarpInColumnDistance, marginBottom: sizes.ListWarpInColumnDistance },
  summary: {
    ...baseStyles.row_vc,
    padding: 12,
    borderWidth: 1,
    borderColor: colors.MIDDLEBLUE,
    borderRadius: sizes.MiddleRadius,
    backgroundColor: colors.LIGHTBLUE,
  },
  filter: { borderRadius: sizes.MiddleRadius },
  words: { flex: 1, color: colors.LIGHTBLACK },
  tinted: { backgroundColor: colors.MIDDLEGRAY },
});
