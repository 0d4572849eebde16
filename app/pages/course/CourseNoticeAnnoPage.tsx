import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { sizes } from '#/assets/theme';
import { CustomImage, Header, PageContainer, Row, Rows } from '#/components';
import { courseScale, MOOC } from '#/domain/courses';
import { course_active_point, course_manager_item_point } from '#/domain/points';
import { remindOfScale } from '#/parts/course/home/useCourseHome';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { put } from '#/session/session';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';

const picture = (source: number) => <CustomImage source={source} style={styles.picture} />;

/** Leads to what a course tells its people: announcements, and what happened in it. */
export default function CourseNoticeAnnoPage({ route }: NativeStackScreenProps<Routes, 'courseNoticeAnno'>) {
  const course = route.params.item;
  const role = useSelector(userRoleSelector);
  const config = useSelector(({ home }: RootState) => home.courseConfig);
  useEffect(() => put(HomeActions.getCourseOutline({ group_id: course.id })), [course.id]);

  const { limit, isOver } = courseScale(course, config);
  const unlessOversized = (open: () => void) => () => (isOver ? remindOfScale(role, limit) : open());
  const showAnnouncements = () =>
    push('courseNotice', { title: '课程公告列表', point: course_manager_item_point(course.id, '课程公告') });
  const showFeed = () => push('courseActive', { title: '动态', point: course_active_point() });

  return (
    <PageContainer>
      <Header title="通知公告" />
      <ScrollView contentContainerStyle={styles.menu}>
        <Rows>
          <Row
            picture={picture(require('#/assets/img/course/course_notice.svg'))}
            title="课程公告"
            onPress={unlessOversized(showAnnouncements)}
          />
        </Rows>
        {course.course_property !== MOOC && (
          <Rows>
            <Row
              picture={picture(require('#/assets/img/course/course_active.svg'))}
              title="课程动态"
              onPress={unlessOversized(showFeed)}
            />
          </Rows>
        )}
      </ScrollView>
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  menu: { padding: sizes.WarpRowDistance, gap: sizes.WarpRowDistance },
  picture: { width: 32, height: 32 },
});
