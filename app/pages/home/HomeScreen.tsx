import { useEffect } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { AuthActions, HomeActions } from '#/actions';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomPressable } from '#/components/CustomPressable';
import { EmptyView } from '#/components/EmptyView';
import { Header } from '#/components/Header';
import { PageContainer } from '#/components/PageContainer';
import { Refresh } from '#/components/Refresh';
import { Desc, MainTitle, Title } from '#/components/Text';
import type { Course } from '#/domain/records';
import { push } from '#/session/navigation';
import { put } from '#/session/session';
import type { RootState } from '#/state';
import { groupsSelector } from '#/state/selectors';

const RUNNING = { time_flag: 1 };

function refresh() {
  put(AuthActions.getUserInfo());
  put(HomeActions.getTeamStudentList(RUNNING));
  put(HomeActions.getTeamTeacherList(RUNNING));
}

/** The home tab: the space in which the user works, and the running courses. */
export default function HomeScreen() {
  const space = useSelector((state: RootState) => state.home.selectSpace);
  const { nickname = '', manageSpaces = [] } = useSelector((state: RootState) => state.auth.user);
  const courses = useSelector(groupsSelector);
  useEffect(refresh, []);
  return (
    <PageContainer>
      <Header title={space.title} showBackAction={false}>
        {manageSpaces.length > 0 && (
          <CustomPressable onPress={() => push('identitySelect')}>
            <Desc text="切换空间" style={styles.link} />
          </CustomPressable>
        )}
      </Header>
      <MainTitle title={`${nickname}，您好`} style={styles.greeting} />
      <FlatList
        data={courses}
        keyExtractor={({ id, role }) => `${role}-${id}`}
        renderItem={({ item }) => <CourseRow course={item} />}
        contentContainerStyle={styles.list}
        ListEmptyComponent={<EmptyView />}
        refreshControl={<Refresh refreshing={false} onRefresh={refresh} />}
      />
    </PageContainer>
  );
}

const CourseRow = ({ course }: { course: Course }) => (
  <CustomPressable style={styles.row} onPress={() => push('courseDetail', { title: course.name, item: course })}>
    <View style={styles.name}>
      <Title title={course.name} numberOfLines={1} />
      <Desc text={course.teachers?.map(({ nickname }) => nickname).join('、')} numberOfLines={1} />
    </View>
    <Desc text={`${course.member_count ?? 0}人`} />
  </CustomPressable>
);

const styles = StyleSheet.create({
  link: { color: colors.BLUE },
  greeting: { padding: sizes.WarpRowDistance },
  list: { paddingHorizontal: sizes.WarpRowDistance, gap: sizes.WarpColumnDistance, flexGrow: 1 },
  row: { ...baseStyles.row_vc, padding: 14, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  name: { flex: 1 },
});
