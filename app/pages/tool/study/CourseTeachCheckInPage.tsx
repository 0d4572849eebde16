/*
 * Shows a teacher how often each student of a course has checked in, with figures for the whole
 * list above the rows. Three sources load independently: the classes, the counts per student and
 * the check-in events. Choosing a class changes the fields of the counts query alone. A failure of
 * the classes or the events gets its own line with a retry, so the rest of the page remains
 * usable.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  ClassFilterBar,
  combineQueries,
  Desc,
  FailedLine,
  Header,
  MainTitle,
  PageContainer,
  PagedList,
  ProgressView,
  Title,
  useQuery,
} from '#/components';
import { checkInStats, sortByCheckIns, toOneDecimal } from '#/domain/attendance';
import { CHECK_IN_EVENTS } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { useCourseId } from '#/parts/course/useCourseId';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

/** How often the students of a course check in. */
export default function CourseTeachCheckInPage() {
  const group_id = useCourseId();
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  // Usually loaded by the home of the course already, but that may have failed.
  const classQuery = useQuery(
    (fields) => dispatchAsync(HomeActions.getClassList(fields)),
    classes.length ? undefined : { group_id },
  );
  // Empty until a class is picked, which the filter bar shows as all classes.
  const [class_id, setClass] = useState('');
  const queryOptions = { staleOn: CHECK_IN_EVENTS, group_id };
  // Average, highest and lowest are computed from these counts, so they follow the chosen class.
  const { data: counts, ...pager } = useQuery(HomeApi.registerDetail, { group_id, class_id }, queryOptions);
  // Asked for without `class_id`: the number of check-ins stays that of the course when a class is
  // chosen.
  const events = useQuery(HomeApi.registerEvent, { group_id }, queryOptions);
  // Undefined until the counts have loaded, so that they don't show as 0.
  const { avg, max, min } = counts ? checkInStats(counts) : {};
  const head = (
    <View style={styles.head}>
      {classQuery.failed && <FailedLine text="班级加载失败" onRetry={classQuery.retry} />}
      <ClassFilterBar courseClassList={classes} onSelectClass={setClass} />
      {events.failed && <FailedLine onRetry={events.retry} />}
      <View style={styles.figures}>
        <Figure name="签到记录" value={events.data?.length} />
        <Figure name="平均签到" value={avg} />
        <Figure name="最高签到" value={max} />
        <Figure name="最低签到" value={min} />
      </View>
    </View>
  );
  // Bars are relative to the student with the most check-ins: with a maximum of 4, a count of 3
  // fills 75 percent. A maximum of 0 or undefined gives 0, which avoids dividing by it. Refreshing
  // the list also reloads the events, as their figure stands in its header.
  return (
    <PageContainer>
      <Header title="签到记录" />
      <PagedList
        ListHeaderComponent={head}
        data={sortByCheckIns(counts ?? [])}
        keyExtractor={({ user_id }) => user_id}
        renderItem={({ item: { nickname, register_count } }) => (
          <View style={styles.student}>
            <View style={styles.line}>
              <Title title={nickname} numberOfLines={1} style={styles.name} />
              <Desc text={`${register_count}次`} style={styles.times} />
            </View>
            <ProgressView percent={max ? (100 * register_count) / max : 0} style={styles.bar} />
          </View>
        )}
        pager={{ ...pager, refresh: combineQueries(pager, events).refresh }}
      />
    </PageContainer>
  );
}

/**
 * Tests for undefined rather than for a falsy value, because 0 is a real result and must not turn
 * into `--`.
 */
const Figure = ({ name, value }: { name: string; value?: number }) => (
  <View style={styles.figure}>
    <MainTitle title={value === undefined ? '--' : toOneDecimal(value)} style={styles.number} />
    <Desc text={name} />
  </View>
);

/**
 * Only the name may shrink, so a long one is cut off while the count beside it stays whole.
 */
const styles = StyleSheet.create({
  head: { gap: sizes.ListWarpInColumnDistance },
  figures: {
    ...baseStyles.row_vc,
    paddingVertical: 12,
    borderRadius: sizes.MiddleRadius,
    backgroundColor: colors.WHITE,
  },
  figure: { ...baseStyles.column_hc, flex: 1 },
  number: { fontSize: 20, lineHeight: 26, color: colors.BLUE },
  student: { gap: 8, padding: 12, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  line: { ...baseStyles.row_hsb_vc, gap: 12 },
  name: { flexShrink: 1 },
  times: { flexShrink: 0 },
  bar: { height: 8, backgroundColor: colors.GRAY },
});
