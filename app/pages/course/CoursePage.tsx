import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { Header, IconButton, PageContainer, useLatestCallback, usePager, useQuery } from '#/components';
import { countsOf, getSectionJumpHeader, Section, schoolsOf, totalOf } from '#/domain/courseList';
import { TimeState } from '#/domain/courses';
import { course_creator_point, course_join_point } from '#/domain/points';
import { type Course, PEOPLE_EVENTS } from '#/domain/records';
import { showMenu } from '#/feedback/dialog';
import { CourseListView } from '#/parts/course/CourseListView';
import { visitCourse } from '#/parts/course/showCourse';
import { push } from '#/session/navigation';
import { dispatch, dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { SectionBar, StateBar } from './CourseBars';
import { CourseEmptyView } from './CourseEmptyView';
import { checkPublic, isPrivate, showCollectedMenu } from './courseMenu';
import { FilteredCourses } from './FilteredCourses';

type Asked = { pageNum: number; pageSize: number; time_flag: number };
const PAGE_SIZE = 10;

/** Where the courses of each section are kept, and how to ask for them. */
const lists = {
  [Section.teach]: {
    kept: 'courseTeachList',
    load: ({ time_flag }: Asked) => HomeActions.getTeamTeacherList({ time_flag }),
  },
  [Section.study]: {
    kept: 'courseStuList',
    load: ({ time_flag }: Asked) => HomeActions.getTeamStudentList({ time_flag }),
  },
  [Section.visit]: {
    kept: 'courseVisitList',
    load: ({ pageNum, pageSize }: Asked) => HomeActions.getTeamVisitList({ pageNum, pageSize }),
  },
  [Section.collect]: {
    kept: 'courseCollectList',
    load: ({ pageNum, pageSize }: Asked) => HomeActions.getTeamCollectList({ pageNum, pageSize }),
  },
} as const;

/** What the page shows; `times` counts the user's choices. */
type Shown = { picked?: number; state: number; times: number };

const joinCourse = () => push('courseJoin', { title: '加入课程', point: course_join_point() });

/** The courses that the user teaches, studies, has collected and has visited. */
export default function CoursePage() {
  const isRealStudent = useSelector(({ auth }: RootState) => auth.user.isRealStudent ?? false);
  const counts = useSelector(({ home }: RootState) => home.teamCountNum);
  const [{ picked, state, times }, setView] = useState<Shown>({ state: TimeState.running, times: 0 });
  const [showFilter, setShowFilter] = useState(true);

  const sections = getSectionJumpHeader(isRealStudent, counts);
  const section = sections.find(({ key }) => key === picked) ?? sections[0];
  const studied = section.key === Section.study;
  const mine = studied || section.key === Section.teach;
  const { kept, load } = lists[section.key];
  const courses = useSelector(({ home }: RootState) => home[kept]);

  const view = `${section.key} ${state} ${times}`;
  /** Starts without filters, and loads anew also when the same list is chosen again. */
  const show = (next: number, nextState: number) => setView({ picked: next, state: nextState, times: times + 1 });
  const time_flag = state + 1;
  const pager = usePager(
    (pageNum, pageSize = PAGE_SIZE) => dispatchAsync(load({ pageNum, pageSize, time_flag })),
    view,
    undefined,
    { rows: courses.length, size: PAGE_SIZE, hears: mine ? PEOPLE_EVENTS : [] },
  );
  const { refresh: recount } = useQuery(
    () => dispatchAsync(HomeActions.getTeamCountNum()),
    mine ? { view } : undefined,
  );
  const refresh = () => {
    recount();
    pager.refresh();
  };

  const kind = studied ? 's' : 't';
  const counted = mine && counts ? countsOf(counts, kind)[state] : undefined;
  const compare = useLatestCallback(() => {
    const hasChanged = counted !== undefined && counted !== courses.length;
    if (hasChanged && !pager.busy && !pager.failed) dispatch(load({ pageNum: 1, pageSize: PAGE_SIZE, time_flag }));
  });
  // The user joins a course, or others let them in or take one away: each new count tells. Nobody has pulled the list down.
  useEffect(() => {
    if (counts) compare();
  }, [counts, compare]);

  const empty = mine && counts !== undefined && totalOf(counts, kind) === 0;

  const createCourse = () => push('courseCreate', { time_flag, title: '创建课程', point: course_creator_point() });
  const add = () =>
    isRealStudent
      ? joinCourse()
      : showMenu([
          { text: '创建课程', run: createCourse },
          { text: '加入课程', run: joinCourse },
        ]);
  const collected = section.key === Section.collect;
  const showMenuOf = (course: Course, reason?: string) =>
    showCollectedMenu(course, { open: () => void visitCourse(course), onLeft: pager.refresh, reason });
  const enterCourse = (course: Course) => {
    if (collected && isPrivate(course)) showMenuOf(course);
    else if (collected) void visitCourse(course, (reason) => showMenuOf(course, reason));
    else if (checkPublic(course)) void visitCourse(course);
  };

  return (
    <PageContainer>
      <Header title="课程" style={styles.top}>
        <View style={styles.actions}>
          <IconButton icon="search" label="搜索课程" onPress={() => push('courseSearch', { title: '搜索课程' })} />
          <IconButton icon="add" label="添加课程" size={sizes.BigMoreIcon} onPress={add} />
        </View>
      </Header>
      <SectionBar sections={sections} chosen={section} onSelect={(key) => show(key, TimeState.running)} />
      {mine && (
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
      {mine && !empty && (
        <FilteredCourses
          key={view}
          courses={courses}
          state={state}
          showFilter={showFilter}
          withTerms={studied && state === TimeState.over}
          pager={{ ...pager, refresh, next: undefined }}
        />
      )}
      {!mine && (
        <CourseListView
          key={view}
          rows={courses}
          enterCourse={enterCourse}
          onLongPress={collected ? (course) => showMenuOf(course) : undefined}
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
