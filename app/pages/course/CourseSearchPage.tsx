/*
 * Searches the user's own courses by name on the device, from the rows already in the store. Only
 * if there are none when the page opens does it load the running courses, and then the list also
 * gets a pager to show that load.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { sizes } from '#/assets/theme';
import { Header, PageContainer, SearchBar, useQuery } from '#/components';
import { searchCourses } from '#/domain/courseList';
import { TimeState } from '#/domain/courses';
import { showCourse } from '#/parts/course/showCourse';
import { dispatchAsync } from '#/session/session';
import { groupsSelector } from '#/state/selectors';
import { CourseListView } from './CourseListView';

/**
 * Requests number the states one higher than `TimeState` does.
 */
const runningCourses = { time_flag: TimeState.running + 1 };
/** Loads the courses if the course list has not. */
async function loadCourses() {
  // One after the other: studied courses are asked for only if the taught ones arrived, and a
  // failed first answer is returned as the result of the whole load.
  const taught = await dispatchAsync(HomeActions.getTeamTeacherList(runningCourses));
  return taught?.success ? dispatchAsync(HomeActions.getTeamStudentList(runningCourses)) : taught;
}

/** Finds the user's own courses by name, among those that the course list loaded last. */
export default function CourseSearchPage() {
  const courses = useSelector(groupsSelector);
  const [text, setText] = useState('');
  // Fixed at the first render. The load itself fills `courses`, so a value worked out anew would
  // drop the query and its pager halfway through.
  const [isMissing] = useState(courses.length === 0);
  const pager = useQuery(loadCourses, isMissing ? {} : undefined);
  return (
    <PageContainer>
      <Header title="课程搜索" />
      <SearchBar placeholder="搜索" onChange={setText} style={styles.search} />
      <CourseListView
        rows={searchCourses(courses, text)}
        filterKey={text}
        pager={isMissing ? pager : undefined}
        enterCourse={showCourse}
      />
    </PageContainer>
  );
}

const styles = StyleSheet.create({ search: { marginHorizontal: sizes.WarpRowDistance, marginTop: 8 } });
