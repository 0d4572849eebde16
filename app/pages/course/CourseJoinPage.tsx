/*
 * Lets a user search for a course by its number and apply to join it. Typed text is normalized
 * into `key`, the key drives the query, and the outcome is either a list, an empty notice or the
 * list's own loading and error states. Pressing a result hands the course to `useJoinCourse`,
 * whose `form` is rendered on top of the page.
 */
import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { sizes } from '#/assets/theme';
import {
  Desc,
  EmptyView,
  Header,
  IconButton,
  PageContainer,
  PagedList,
  SearchBar,
  useQuery,
  useStableResults,
} from '#/components';
import { MEMBER } from '#/domain/joining';
import type { Course } from '#/domain/records';
import { normalizeCourseNumber } from '#/domain/validate';
import { HomeApi } from '#/net/api';
import { type ApiResponse, isExplicitRefusal } from '#/net/response';
import { enterOwnCourse, openScanner } from '#/parts/course/showCourse';
import { useJoinCourse } from '#/parts/course/useJoinCourse';
import { JoinListItem } from './JoinListItem';

/** A number belongs to one course or none. */
async function findCourses(fields: { key: string }): Promise<ApiResponse<Course[]>> {
  // Three outcomes matter here. A course becomes a list of one, an explicit refusal becomes an
  // empty list and shows 未找到, and any other failure returns undefined, so that a lost connection
  // is not reported as a course that does not exist.
  const answer = await HomeApi.queryGroupByKey(fields);
  if (!answer?.success && !isExplicitRefusal(answer)) return;
  return { success: true, data: answer.success && answer.data ? [answer.data] : [] };
}

/** Finds a course by its number, and applies to join it. */
export default function CourseJoinPage() {
  const [key, setKey] = useState('');
  // An empty key passes no fields, and then nothing is requested.
  const search = useQuery(findCourses, key ? { key } : undefined);
  const found = useStableResults(search.data, key, !search.data?.length);
  const { join, form } = useJoinCourse();

  const onJoinCourse = (course: Course) => {
    Keyboard.dismiss();
    // Opening a member's own course is not awaited, and `join` still runs for it as for any other
    // course.
    if (course.member_staus === MEMBER) void enterOwnCourse(course.id);
    join(course);
  };

  return (
    <PageContainer>
      <Header title="加入课程">
        <IconButton icon="scan" label="扫一扫" hitSlop={14} onPress={openScanner} />
      </Header>
      <View style={styles.search}>
        <SearchBar placeholder="请输入课程编号" onChange={(typed) => setKey(normalizeCourseNumber(typed))} />
        <Desc text="*仅搜索校内公开与全网公开的课程" />
      </View>
      {found?.length === 0 ? (
        <EmptyView title="未找到" subTitle="未找到符合条件的课程，试试搜索别的吧！" />
      ) : (
        <PagedList
          data={found}
          pager={search}
          keyExtractor={({ id }) => id}
          renderItem={({ item }) => <JoinListItem item={item} onPress={onJoinCourse} />}
        />
      )}
      {form}
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  search: { paddingHorizontal: sizes.WarpRowDistance, paddingVertical: 8, gap: 6 },
});
