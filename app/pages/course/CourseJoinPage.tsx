import { useRef, useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { sizes } from '#/assets/theme';
import {
  CustomFlatList,
  Desc,
  EmptyListView,
  EmptyView,
  Header,
  IconButton,
  LineSeparator,
  PageContainer,
  SearchBar,
} from '#/components';
import { joinProblem } from '#/domain/joining';
import { course_code_point } from '#/domain/points';
import type { Course, Role } from '#/domain/records';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { cancel, showAlertDialog } from '#/feedback/dialog';
import { toast_fail } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { ApplyJoinClassModal, type ApplyJoinClassModalRef } from '#/parts/course/ApplyJoinClassModal';
import { currentScreen, push } from '#/session/navigation';
import { ask } from '#/session/session';
import type { RootState } from '#/state';
import { JoinListItem } from './JoinListItem';

/** A refusal whose reason the user has to read in peace. */
const EXPLAINED = 3003216;

/** Finds a course by its number, and applies to join it. */
export default function CourseJoinPage() {
  const userId = useSelector((state: RootState) => state.auth.user.id);
  const [{ searchText, resultGroup }, setFound] = useState({ searchText: '', resultGroup: [] as Course[] });
  const typed = useRef('');
  const modal = useRef<ApplyJoinClassModalRef>(null);

  const search = async (text: string) => {
    typed.current = text;
    if (!text.trim()) return setFound({ searchText: text, resultGroup: [] });
    const answer = await HomeApi.queryGroupByKey({ key: text });
    // The answer for an older text may come last.
    if (!answer || typed.current !== text) return;
    setFound({ searchText: text, resultGroup: answer.success && answer.data ? [answer.data] : [] });
  };

  const onJoinCourse = (course: Course) => {
    Keyboard.dismiss();
    const problem = joinProblem(course, userId);
    if (problem) return toast_fail(problem);
    if (judgeGroupIsEnd(course)) return;
    showAlertDialog('提示', '是否加入课程', [
      cancel(undefined, '否'),
      { text: '是', onPress: () => void modal.current?.show({ group_id: course.id, data: course }) },
    ]);
  };
  const onSelectClass = async ({ id, join_type }: Course, class_id: string, role: Role) => {
    const screen = currentScreen();
    const answer = await ask(HomeActions.applyJoinGroup({ group_id: id, join_type, class_id, role }));
    if (!answer) return;
    modal.current?.hide();
    if (answer.success) screen.close();
    else if (answer.code === EXPLAINED) showAlertDialog('提示', answer.message, [{ text: '确认' }]);
  };

  return (
    <PageContainer>
      <Header title="加入课程">
        <IconButton
          icon="scan"
          label="扫一扫"
          hitSlop={14}
          onPress={() => push('scan', { title: '扫一扫', point: course_code_point() })}
        />
      </Header>
      <View style={styles.search}>
        <SearchBar placeholder="请输入课程编号" onChange={(text) => void search(text)} />
        <Desc text="*仅搜索校内公开与全网公开的课程" />
      </View>
      {searchText.trim() && resultGroup.length === 0 ? (
        <EmptyView title="未找到" subTitle="未找到符合条件的课程，试试搜索别的吧！" />
      ) : (
        <CustomFlatList
          data={resultGroup}
          keyExtractor={({ id }) => id}
          renderItem={({ item }) => <JoinListItem item={item} onPress={onJoinCourse} />}
          ItemSeparatorComponent={LineSeparator}
          ListEmptyComponent={EmptyListView}
          contentContainerStyle={styles.list}
          refreshing={false}
          onRefresh={() => void search(typed.current)}
        />
      )}
      <ApplyJoinClassModal ref={modal} onSubmit={onSelectClass} />
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  search: { paddingHorizontal: sizes.WarpRowDistance, paddingVertical: 8, gap: 6 },
  list: { flexGrow: 1, padding: sizes.WarpRowDistance },
});
