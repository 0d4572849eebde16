/*
 * Shows one of four course lists, chosen by section and, for the user's own courses, also by
 * state. The choice forms the `view` key, which starts the pager and the count query anew and
 * remounts the list, while the rows themselves are read from the store that the dispatched actions
 * fill. Own courses are loaded whole and filtered on the device; visited and collected ones come
 * in pages. For own courses the polled counts are compared with the loaded rows, and a difference
 * reloads the list.
 */
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { Header, IconButton, PageContainer, useLatestCallback, useNow, usePager, useQuery } from '#/components';
import { countsOf, getSectionJumpHeader, Section, schoolsOf, totalOf } from '#/domain/courseList';
import { TimeState } from '#/domain/courses';
import { type Course, PEOPLE_EVENTS } from '#/domain/records';
import { course_creator_point, course_join_point } from '#/domain/trackingPoints';
import { showMenu } from '#/feedback/dialog';
import { visitCourse } from '#/parts/course/showCourse';
import { push } from '#/session/navigation';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { SectionBar, StateBar } from './CourseBars';
import { CourseEmptyView } from './CourseEmptyView';
import { CourseListView } from './CourseListView';
import { checkPublic, isPrivate, showCollectedMenu } from './courseMenu';
import { FilteredCourses } from './FilteredCourses';

/**
 * Shared by all four loaders, though each uses a part: own courses need only `time_flag`, the
 * other two only the page.
 */
type ListQuery = { pageNum: number; pageSize: number; time_flag: number };
const PAGE_SIZE = 10;
/** No event reports that a course has begun or ended. */
const COUNT_POLL_MS = 15_000;

/** For each section, the field of the store with its courses, and the action that loads them. */
const lists = {
  [Section.teach]: {
    field: 'courseTeachList',
    load: ({ time_flag }: ListQuery) => HomeActions.getTeamTeacherList({ time_flag }),
  },
  [Section.study]: {
    field: 'courseStuList',
    load: ({ time_flag }: ListQuery) => HomeActions.getTeamStudentList({ time_flag }),
  },
  [Section.visit]: {
    field: 'courseVisitList',
    load: ({ pageNum, pageSize }: ListQuery) => HomeActions.getTeamVisitList({ pageNum, pageSize }),
  },
  [Section.collect]: {
    field: 'courseCollectList',
    load: ({ pageNum, pageSize }: ListQuery) => HomeActions.getTeamCollectList({ pageNum, pageSize }),
  },
} as const;

/** The list on screen; `times` counts the user's choices. */
type ListChoice = { picked?: number; state: number; times: number };

const joinCourse = () => push('courseJoin', { title: '加入课程', point: course_join_point() });

/** The courses that the user teaches, studies, has collected and has visited. */
export default function CoursePage() {
  const isRealStudent = useSelector(({ auth }: RootState) => auth.user.isRealStudent ?? false);
  const counts = useSelector(({ home }: RootState) => home.teamCountNum);
  const [{ picked, state, times }, setView] = useState<ListChoice>({ state: TimeState.running, times: 0 });
  const [showFilter, setShowFilter] = useState(true);

  const sections = getSectionJumpHeader(isRealStudent, counts);
  // Falls back to the first section when nothing was picked, or when the picked one is no longer
  // offered.
  const section = sections.find(({ key }) => key === picked) ?? sections[0];
  const isStudied = section.key === Section.study;
  const isOwn = isStudied || section.key === Section.teach;
  const { field, load } = lists[section.key];
  const courses = useSelector(({ home }: RootState) => home[field]);

  // Choosing the same tab twice changes only `times`, say from 3 to 4, but that already makes a
  // new key and so a reload.
  const view = `${section.key} ${state} ${times}`;
  /** Resets the filters, and reloads even if the same list is chosen again. */
  const show = (next: number, nextState: number) => setView({ picked: next, state: nextState, times: times + 1 });
  // States count from 0, as the index into the counts does, but requests count from 1: state 0 is
  // sent as 1.
  const time_flag = state + 1;
  // The page size is the pager's to choose, because a reload may ask for several pages at once;
  // `PAGE_SIZE` applies only when it gives none. Events about people make only the user's own
  // lists stale.
  const pager = usePager(
    (pageNum, pageSize = PAGE_SIZE) => dispatchAsync(load({ pageNum, pageSize, time_flag })),
    view,
    undefined,
    { rows: courses.length, size: PAGE_SIZE, staleOn: isOwn ? PEOPLE_EVENTS : [] },
  );
  const now = useNow();
  // Without a key the query stays idle, so nothing is counted or polled while visited or collected
  // courses are shown.
  const { refresh: recount } = useQuery(
    () => dispatchAsync(HomeActions.getTeamCountNum()),
    isOwn ? { view } : undefined,
    { pollMs: COUNT_POLL_MS },
  );
  // The tabs' numbers and the rows come from separate requests, so a pull to refresh has to renew
  // both.
  const refresh = () => {
    recount();
    pager.refresh();
  };

  const kind = isStudied ? 's' : 't';
  // Undefined for visited and collected courses and until counts arrive, which also turns off the
  // comparison below.
  const expectedCount = isOwn && counts ? countsOf(counts, kind)[state] : undefined;
  /** The count for which the list was reloaded: another service counts, so it may differ for good. */
  const reloadedFor = useRef('');
  // Loads without the indicator of a pull to refresh.
  const reloadIfCountDiffers = useLatestCallback(async () => {
    // The number of rows means nothing while a load is under way, and after a failure the retry is
    // left to the pager.
    if (expectedCount === undefined || pager.busy || pager.failed) return;
    const count = `${view} ${expectedCount}`;
    // Once both agree the remembered count is dropped, so the same difference reloads again if it
    // returns later. For example, with 2 rows a count of 9 reloads once; after a count of 2,
    // another 9 reloads again.
    if (expectedCount === courses.length) reloadedFor.current = '';
    if (expectedCount === courses.length || count === reloadedFor.current) return;
    const answer = await dispatchAsync(load({ pageNum: 1, pageSize: PAGE_SIZE, time_flag }));
    // Remembered only on success, so a failed reload is tried again with the next counts.
    if (answer?.success) reloadedFor.current = count;
  });
  // Runs when new counts arrive, not when the rows change; otherwise each reload would start
  // another comparison.
  useEffect(() => {
    if (counts) void reloadIfCountDiffers();
  }, [counts, reloadIfCountDiffers]);

  // Looks at the total of all states, so a user whose courses have all ended still gets the state
  // tabs. Unknown counts do not count as empty.
  const empty = isOwn && counts !== undefined && totalOf(counts, kind) === 0;

  const createCourse = () => push('courseCreate', { time_flag, title: '创建课程', point: course_creator_point() });
  const add = () =>
    isRealStudent
      ? joinCourse()
      : showMenu([
          { text: '创建课程', run: createCourse },
          { text: '加入课程', run: joinCourse },
        ]);
  const isCollected = section.key === Section.collect;
  // `reason` is given when a visit was refused, and removing the course from the collection
  // reloads the list.
  const showMenuOf = (course: Course, reason?: string) =>
    showCollectedMenu(course, { open: () => void visitCourse(course), onRemoved: pager.refresh, reason });
  // A collected course must stay removable even if it can't be opened, so a private one gets the
  // menu at once and a refused visit gets it with the reason. A visited course only has to pass
  // `checkPublic`.
  const enterCourse = (course: Course) => {
    if (isCollected && isPrivate(course)) showMenuOf(course);
    else if (isCollected) void visitCourse(course, (reason) => showMenuOf(course, reason));
    else if (checkPublic(course)) void visitCourse(course);
  };

  // Own lists get a pager without `next`, since their requests carry no page and the end of the
  // list has nothing more to fetch.
  return (
    <PageContainer>
      <Header title="课程" style={styles.top}>
        <View style={styles.actions}>
          <IconButton icon="search" label="搜索课程" onPress={() => push('courseSearch', { title: '搜索课程' })} />
          <IconButton icon="add" label="添加课程" size={sizes.BigMoreIcon} onPress={add} />
        </View>
      </Header>
      <SectionBar sections={sections} chosen={section} onSelect={(key) => show(key, TimeState.running)} />
      {isOwn && (
        <StateBar counts={counts && countsOf(counts, kind)} state={state} onSelect={(key) => show(section.key, key)}>
          {!empty && schoolsOf(courses).length > 0 && (
            <IconButton
              icon="filter"
              label="筛选"
              color={showFilter ? colors.BLUE : colors.PLACEHOLDER}
              hitSlop={12}
              onPress={() => setShowFilter(!showFilter)}
              aria-expanded={showFilter}
            />
          )}
        </StateBar>
      )}
      {empty && <CourseEmptyView isStudent={isRealStudent} createCourse={createCourse} joinCourse={joinCourse} />}
      {isOwn && !empty && (
        <FilteredCourses
          key={view}
          courses={courses}
          state={state}
          now={now}
          showFilter={showFilter}
          withTerms={isStudied && state === TimeState.over}
          pager={{ ...pager, refresh, next: undefined }}
        />
      )}
      {!isOwn && (
        <CourseListView
          key={view}
          rows={courses}
          enterCourse={enterCourse}
          onLongPress={isCollected ? (course) => showMenuOf(course) : undefined}
          pager={pager}
        />
      )}
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  top: { backgroundColor: colors.WHITE },
  actions: { ...baseStyles.row_vc, gap: 22 },
});
