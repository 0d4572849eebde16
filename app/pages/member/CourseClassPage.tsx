/*
 * Lists the teaching classes of the current course and lets users with the right to do so create,
 * rename, delete and synchronise them. The pager loads the classes, but the rows come from the
 * store. Changes go out as actions or API calls, and creating, renaming and deleting first stop if
 * judgeGroupIsEnd says that the course has ended. Two routes share the page and differ in the
 * member page that they open.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useRef, useState } from 'react';
import type { FlatList } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import {
  BarButton,
  BottomBar,
  Header,
  IconButton,
  PageContainer,
  PagedList,
  UpdateTitleModal,
  type UpdateTitleModalRef,
  useQuery,
  useSubmit,
} from '#/components';
import { CLASS_NAME, classNameProblem, inOneLine } from '#/domain/classes';
import { PEOPLE_EVENTS, type TeachingClass } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight } from '#/domain/roles';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { confirmRemoval } from '#/feedback/dialog';
import { dispatchWithSpinner, toast_fail, toast_info, toast_success, withSpinner } from '#/feedback/toast';
import { QMApi } from '#/net/api';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatch, dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { ClassCard } from './ClassCard';
import { CreateClassModal } from './CreateClassModal';

/**
 * What differs by route: the page that opens for a class, and how the question before a removal
 * names it. For a class named A, labelOf gives 班级"A" on the first route and plain A on the second.
 */
const kinds = {
  courseClass: { memberRoute: 'courseMember', labelOf: (name: string) => `班级"${name}"` },
  courseMoocClass: { memberRoute: 'courseMoocMember', labelOf: (name: string) => name },
} as const;

/** The teaching classes of the current course. */
export default function CourseClassPage({ route }: NativeStackScreenProps<Routes, keyof typeof kinds>) {
  const { memberRoute, labelOf } = kinds[route.name];
  const course = useSelector(({ home }: RootState) => home.course);
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  const mayEdit = judgeRoleHasCourseOperationWeight(useSelector(userRoleSelector));
  // While no course is set, this is an empty string rather than undefined, as the requests below
  // need a string.
  const group_id = course.id ?? '';
  const pager = useQuery(
    (fields) => dispatchAsync(HomeActions.getClassList(fields)),
    { group_id },
    { staleOn: PEOPLE_EVENTS, group_id },
  );
  // The modal for a new class is mounted only while this is true, so it starts afresh each time.
  // The one for renaming stays mounted and is opened through its ref.
  const [creating, setCreating] = useState(false);
  const renaming = useRef<UpdateTitleModalRef<TeachingClass>>(null);
  const syncing = useSubmit();
  const list = useRef<FlatList<TeachingClass>>(null);

  const sync = async () => {
    const answer = await QMApi.syncSiteMemberData({ siteId: course.site_id ?? '' });
    // A failed synchronisation ends here, without the success message and without reloading
    // anything.
    if (!answer?.success) return;
    toast_success('课程成员同步成功');
    pager.refresh();
    // A MOOC may have very many members, so they are only loaded in pages.
    if (route.name === 'courseClass') dispatch(HomeActions.getGroupMembers({ group_id }));
  };
  // Opens the dialog for a new name. The class travels along as data and comes back as the second
  // argument of rename, so the page needs no state for the class being edited.
  const askName = (data: TeachingClass) => {
    if (judgeGroupIsEnd(course)) return;
    // Returns whether the name may be saved, and shows the reason if not.
    const rules = (name: string) => {
      // An unchanged name passes unchecked. For any other, the old name is handed over along with
      // the loaded classes.
      const problem = name === data.class_name ? undefined : classNameProblem(name, classes, data.class_name);
      if (problem) toast_fail(problem);
      return !problem;
    };
    renaming.current?.show({
      title: '编辑班级',
      placeholder: '请输入班级名称',
      name: data.class_name,
      maxLength: CLASS_NAME.max,
      rules,
      data,
    });
  };
  const rename = (class_name: string, { class_id }: TeachingClass) =>
    dispatchAsync(HomeActions.updateClass({ group_id, class_id, class_name }));
  // The checks run from the cheapest to the question: a course that has ended, then a class with
  // members, and only then the dialog. With member_count 3 the user sees a message and is never
  // asked; a missing count is taken as 0.
  const remove = ({ class_id, class_name, member_count = 0 }: TeachingClass) => {
    if (judgeGroupIsEnd(course)) return;
    if (member_count > 0) return toast_info('该班级下有成员存在，不支持删除');
    // Only defined here and handed to the dialog, so that nothing is deleted before the user
    // confirms.
    const send = () => dispatchWithSpinner(HomeActions.deleteClass({ group_id, class_id }));
    confirmRemoval('提示：', `是否确定删除${labelOf(class_name)}`, send, '确认');
  };

  // Deleting is offered only while more than one class is loaded. The button for a new class opens
  // the modal only if judgeGroupIsEnd returns false.
  return (
    <PageContainer>
      <Header title="全部教学班">
        {mayEdit && (
          <IconButton icon="sync_member" label="同步课程成员" onPress={() => syncing.submit(() => withSpinner(sync))} />
        )}
      </Header>
      <PagedList
        ref={list}
        pager={pager}
        data={classes}
        keyExtractor={({ class_id }) => class_id}
        renderItem={({ item }) => (
          <ClassCard
            item={item}
            onPress={() => push(memberRoute, { item, title: inOneLine(item.class_name) })}
            onEdit={mayEdit ? () => askName(item) : undefined}
            onDelete={mayEdit && classes.length > 1 ? () => remove(item) : undefined}
          />
        )}
      />
      <BottomBar>
        {mayEdit && <BarButton text="新增教学班" ghost onPress={() => judgeGroupIsEnd(course) || setCreating(true)} />}
        <BarButton
          text="全部成员"
          onPress={() => push(memberRoute, { item: { group_id }, is_all: true, title: '成员列表' })}
        />
      </BottomBar>
      {creating && (
        <CreateClassModal
          group_id={group_id}
          // The new class is the first in the list.
          onCreated={() => list.current?.scrollToOffset({ offset: 0 })}
          onClose={() => setCreating(false)}
        />
      )}
      <UpdateTitleModal ref={renaming} onChange={rename} />
    </PageContainer>
  );
}
