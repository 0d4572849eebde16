/*
 * Renders one folder of a course: a header with the folder's name, the list of its direct children
 * and, if the role or a live class calls for it, a bottom bar. The rows come from the resource
 * tree in the `home` slice of the store, so pulling to refresh dispatches a reload for the whole
 * group and the list follows from the store. The list and the create bar share one set of
 * handlers, built for this folder and for the kind that the route name selects.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { BottomBar, Header, PageContainer, useRefresh } from '#/components';
import { courseScale, getEmptyRemind } from '#/domain/courses';
import { judgeRoleHasCourseOperationWeight, judgeRoleIsPreviewWeight, judgeRoleIsSpecial } from '#/domain/roles';
import { childrenOf } from '#/domain/tree';
import { checkForLiveClass, latestCourse } from '#/parts/course/home/useCourseHome';
import { LiveClassButton, useLiveClassAction } from '#/parts/course/LiveClassButton';
import { CreateBar } from '#/parts/resource/CreateBar';
import { courseHandlers, type FolderRoute, moocKind, standardKind } from '#/parts/resource/courseHandlers';
import { ResourceList } from '#/parts/resource/ResourceList';
import { useFolder } from '#/parts/resource/useFolder';
import type { Routes } from '#/session/routes';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';

type FolderScreen = NativeStackScreenProps<Routes, FolderRoute>;

/** The contents of a folder of a course. Its subfolders open as screens of their own. */
export default function CourseFolderPage({ route }: FolderScreen) {
  // A route other than `courseMoocFolder` gets the standard kind, with its own name as
  // `folderRoute`.
  const kind = route.name === 'courseMoocFolder' ? moocKind : { ...standardKind, folderRoute: route.name };
  const { id, group_id = '' } = route.params.item;
  const role = useSelector(userRoleSelector);
  const isMember = !judgeRoleIsPreviewWeight(role);
  // A bare `{ id }` stands in while the store yields no course, so the code below can rely on an
  // object.
  const course = useSelector((state: RootState) => latestCourse(state, group_id, isMember)) ?? { id: group_id };
  const { courseConfig, courseResources: tree } = useSelector(({ home }: RootState) => home);
  const { name } = useFolder(tree, route.params.item);
  const classChoice = useLiveClassAction(course);
  // The hook above runs for a MOOC too, because hooks must be called on every render; only its
  // result is dropped.
  const choice = kind.isMooc ? undefined : classChoice;
  const mayCreate = judgeRoleHasCourseOperationWeight(role);

  const pager = useRefresh(() => {
    // Not awaited, so the refresh ends with the resources, however long the live class check
    // takes.
    if (judgeRoleIsSpecial(role)) void checkForLiveClass(course);
    return dispatchAsync(HomeActions.getGroupResources({ group_id }));
  });
  const handlers = courseHandlers({ course, folder: id, refresh: () => pager.refresh?.(), kind });

  return (
    <PageContainer>
      <Header title={name} />
      <ResourceList
        isFolder
        rows={childrenOf(tree, id)}
        tree={tree}
        course={course}
        handlers={handlers}
        pager={pager}
        emptyText={getEmptyRemind(role, courseScale(course, courseConfig))}
      />
      {(mayCreate || choice) && (
        <BottomBar>
          {mayCreate && <CreateBar course={course} handlers={handlers} />}
          {choice && <LiveClassButton course={course} action={choice} />}
        </BottomBar>
      )}
    </PageContainer>
  );
}
