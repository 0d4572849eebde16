import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { sizes } from '#/assets/theme';
import { Header, PageContainer, SearchBar, useQuery } from '#/components';
import { searchCourses } from '#/domain/courseList';
import { TimeState } from '#/domain/courses';
import { CourseListView } from '#/parts/course/CourseListView';
import { showCourse } from '#/parts/course/showCourse';
import { dispatchAsync } from '#/session/session';
import { groupsSelector } from '#/state/selectors';

const ofRunning = { time_flag: TimeState.running + 1 };
/** Where the course list could load none, the search tries once more. */
async function loadCourses() {
  const taught = await dispatchAsync(HomeActions.getTeamTeacherList(ofRunning));
  return taught?.success ? dispatchAsync(HomeActions.getTeamStudentList(ofRunning)) : taught;
}

/** Finds the user's own courses by name, among those that the course list loaded last. */
export default function CourseSearchPage() {
  const courses = useSelector(groupsSelector);
  const [text, setText] = useState('');
  const [isNew] = useState(courses.length === 0);
  const pager = useQuery(loadCourses, isNew ? {} : undefined);
  return (
    <PageContainer>
      <Header title="课程搜索" />
      <SearchBar placeholder="搜索" onChange={setText} style={styles.search} />
      <CourseListView
        rows={searchCourses(courses, text)}
        narrowedBy={text}
        pager={isNew ? pager : undefined}
        enterCourse={showCourse}
      />
    </PageContainer>
  );
}

const styles = StyleSheet.create({ search: { marginHorizontal: sizes.WarpRowDistance, marginTop: 8 } });
