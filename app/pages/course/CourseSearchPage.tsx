import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { sizes } from '#/assets/theme';
import { Header, PageContainer, SearchBar } from '#/components';
import { searchCourses } from '#/domain/courseList';
import { CourseListView } from '#/parts/course/CourseListView';
import { showCourse } from '#/parts/course/showCourse';
import { groupsSelector } from '#/state/selectors';

/** Finds the user's own courses by name, among those that the course list loaded last. */
export default function CourseSearchPage() {
  const courses = useSelector(groupsSelector);
  const [text, setText] = useState('');
  return (
    <PageContainer>
      <Header title="课程搜索" />
      <SearchBar placeholder="搜索" onChange={setText} style={styles.search} />
      <CourseListView rows={searchCourses(courses, text)} enterCourse={showCourse} />
    </PageContainer>
  );
}

const styles = StyleSheet.create({ search: { marginHorizontal: sizes.WarpRowDistance, marginTop: 8 } });
