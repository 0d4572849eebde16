import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CustomPressable, Header, PageContainer, ScrollSelectBar, usePager } from '#/components';
import { countsOf, getSectionJumpHeader, Section, type SectionKey } from '#/domain/courseList';
import { TimeState } from '#/domain/courses';
import { course_creator_point, course_join_point } from '#/domain/points';
import type { Course } from '#/domain/records';
import { showMenu } from '#/feedback/dialog';
import { CourseListView } from '#/parts/course/CourseListView';
import { courseParams } from '#/parts/course/openCourse';
import { push } from '#/session/navigation';
import { put } from '#/session/session';
import type { RootState } from '#/state';
import { CourseEmptyView } from './CourseEmptyView';
import { checkPublic } from './courseMenu';
import { FilteredCourses } from './FilteredCourses';

type Ask = { pageNum: number; time_flag: number; settled: (accepted: boolean) => void };
const pageSize = 10;

/** Where the courses of each section are kept, and how to ask for them. */
const lists = {
  [Section.teach]: {
    kept: 'courseTeachList',
    load: ({ time_flag, settled }: Ask) => HomeActions.getTeamTeacherList({ time_flag, settled }),
  },
  [Section.study]: {
    kept: 'courseStuList',
    load: ({ time_flag, settled }: Ask) => HomeActions.getTeamStudentList({ time_flag, settled }),
  },
  [Section.visit]: {
    kept: 'courseVisitList',
    load: ({ pageNum, settled }: Ask) => HomeActions.getTeamVisitList({ pageNum, pageSize, settled }),
  },
  [Section.collect]: {
    kept: 'courseCollectList',
    load: ({ pageNum, settled }: Ask) => HomeActions.getTeamCollectList({ pageNum, pageSize, settled }),
  },
} as const;

const joinCourse = () => push('courseJoin', { title: '加入课程', point: course_join_point() });

/** The courses that the user teaches, studies, has collected and has visited. */
export default function CoursePage() {
  const isRealStudent = useSelector(({ auth }: RootState) => auth.user.isRealStudent ?? false);
  const counts = useSelector(({ home }: RootState) => home.teamCountNum);
  const [{ picked, state, times }, setView] = useState({
    picked: undefined as SectionKey | undefined,
    state: TimeState.running as number,
    times: 0,
  });
  const [showFilter, setShowFilter] = useState(true);

  const sections = getSectionJumpHeader(isRealStudent, counts);
  // The section of taught courses goes with the last of them.
  const place = Math.max(
    0,
    sections.findIndex(({ key }) => key === picked),
  );
  const section = sections[place]?.key ?? Section.study;
  const { kept, load } = lists[section];
  const courses = useSelector(({ home }: RootState) => home[kept]);
  const studied = section === Section.study;
  const mine = studied || section === Section.teach;
  const [running = 0, upcoming = 0, over = 0] = countsOf(counts, studied ? 's' : 't');

  /** Starts anew, without filters, also when the same list is chosen again. */
  const show = (next: SectionKey, nextState: number) => setView({ picked: next, state: nextState, times: times + 1 });
  const view = `${section} ${state} ${times}`;
  const pager = usePager((pageNum) => {
    if (mine) put(HomeActions.getTeamCountNum());
    return new Promise<boolean>((settled) => put(load({ pageNum, time_flag: state + 1, settled })));
  }, view);

  const createCourse = () =>
    push('courseCreate', { time_flag: state + 1, title: '创建课程', point: course_creator_point() });
  const add = () =>
    isRealStudent
      ? joinCourse()
      : showMenu([
          { text: '创建课程', run: createCourse },
          { text: '加入课程', run: joinCourse },
        ]);
  const visitCourse = (course: Course) => {
    if (checkPublic(course)) push('courseVisitDetail', { ...courseParams(course), refresh: pager.refresh });
  };

  return (
    <PageContainer>
      <Header title="课程" style={styles.top}>
        <View style={styles.actions}>
          <CustomPressable
            hitSlop={8}
            onPress={() => push('courseSearch', { title: '搜索课程' })}
            aria-label="搜索课程"
          >
            <AppIcon.search size={sizes.BigIcon} color={colors.NavTitle} />
          </CustomPressable>
          <CustomPressable hitSlop={8} onPress={add} aria-label="添加课程">
            <AppIcon.add size={sizes.BigMoreIcon} color={colors.NavTitle} />
          </CustomPressable>
        </View>
      </Header>
      <ScrollSelectBar
        source={sections}
        selectedIndex={place}
        onSelect={({ key }) => show(key, TimeState.running)}
        isScroll={false}
        showLine
        spaceDistance={0}
        style={styles.top}
        textWarpStyle={styles.section}
        textStyle={styles.sectionTitle}
        selectStyle={styles.selectedSection}
        selectLineStyle={styles.line}
      />
      {mine && (
        <View style={styles.states}>
          <ScrollSelectBar
            source={[
              { key: TimeState.running, title: `正在进行(${running})` },
              { key: TimeState.upcoming, title: `即将开课(${upcoming})` },
              { key: TimeState.over, title: `已结课(${over})` },
            ]}
            selectedIndex={state}
            onSelect={({ key }) => show(section, key)}
            isScroll={false}
            spaceDistance={16}
            selectStyle={styles.selectedState}
          />
          <CustomPressable
            hitSlop={12}
            onPress={() => setShowFilter(!showFilter)}
            aria-label="筛选"
            aria-expanded={showFilter}
          >
            <AppIcon.filter size={sizes.BigIcon} color={showFilter ? colors.BLUE : colors.PLACEHOLDER} />
          </CustomPressable>
        </View>
      )}
      {!mine && <CourseListView key={section} rows={courses} enterCourse={visitCourse} pager={pager} />}
      {mine && running + upcoming + over === 0 && (
        <CourseEmptyView isStudent={isRealStudent} createCourse={createCourse} joinCourse={joinCourse} />
      )}
      {mine && running + upcoming + over > 0 && (
        <FilteredCourses
          key={view}
          courses={courses}
          state={state}
          showFilter={showFilter}
          withTerms={studied && state === TimeState.over}
          pager={{ ...pager, next: undefined }}
        />
      )}
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  top: { backgroundColor: colors.WHITE },
  actions: { ...baseStyles.row_vc, gap: 16 },
  section: { flex: 1, paddingBottom: 0 },
  sectionTitle: { fontSize: sizes.TitleFont, lineHeight: 24, marginBottom: 4, color: colors.MIDDLEBLACK },
  selectedSection: { fontWeight: 'bold', color: colors.BLACK },
  line: { width: 28, height: 3, borderRadius: 2, backgroundColor: colors.BLUE },
  states: {
    ...baseStyles.row_hsb_vc,
    paddingHorizontal: sizes.WarpRowDistance,
    paddingVertical: 4,
    borderTopWidth: 1,
    borderColor: colors.GRAY,
    backgroundColor: colors.WHITE,
  },
  selectedState: { color: colors.BLUE, fontWeight: 'bold' },
});
