import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { BottomBar, Header, PageContainer, useRefresh } from '#/components';
import { courseScale, getCourseResourceRemind, getCourseScaleRemind } from '#/domain/courses';
import type { Course } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { inFolder } from '#/domain/tree';
import { ClassButton, useClassChoice } from '#/parts/course/ClassButtons';
import { CreateBar } from '#/parts/resource/CreateBar';
import { courseHandlers } from '#/parts/resource/courseHandlers';
import { ResourceList } from '#/parts/resource/ResourceList';
import type { Routes } from '#/session/routes';
import { ask } from '#/session/session';
import type { RootState } from '#/state';
import { groupsSelector, userRoleSelector } from '#/state/selectors';

/** The course of a folder: as the user's lists have it, else as it was opened. */
const courseOf = (state: RootState, id: string) =>
  groupsSelector(state).find((course) => course.id === id) ?? (state.home.currentTeam as Course);

/** What lies in one folder of a course. Folders inside it open screens of their own. */
export default function CourseFolderPage({ route }: NativeStackScreenProps<Routes, 'courseFolder'>) {
  const { id, name, group_id = '' } = route.params.item;
  const course = useSelector((state: RootState) => courseOf(state, group_id));
  const role = useSelector(userRoleSelector);
  const { courseConfig, courseResources: tree } = useSelector(({ home }: RootState) => home);
  const choice = useClassChoice(course);
  const { isOver, limit } = courseScale(course, courseConfig);

  const pager = useRefresh(() => ask(HomeActions.getGroupResources({ group_id })));
  const handlers = courseHandlers({ course, folder: id, refresh: () => pager.refresh?.() });

  return (
    <PageContainer>
      <Header title={name} />
      <ResourceList
        isFolder
        rows={inFolder(tree, id)}
        tree={tree}
        course={course}
        handlers={handlers}
        pager={pager}
        emptyText={isOver ? getCourseScaleRemind(role, limit) : getCourseResourceRemind(role)}
      />
      {(role !== STUDENT || choice) && (
        <BottomBar>
          {role !== STUDENT && <CreateBar course={course} handlers={handlers} />}
          {choice && <ClassButton course={course} choice={choice} />}
        </BottomBar>
      )}
    </PageContainer>
  );
}
