import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect, useRef } from 'react';
import { MessageActions } from '#/actions';
import { getCourseFuncItems } from '#/domain/functions';
import { course_manager_item_point } from '#/domain/points';
import { STUDENT } from '#/domain/roles';
import { getUnreadCourseNotice } from '#/net/courseCalls';
import { CourseNoticeModal, type CourseNoticeModalRef } from '#/parts/course/CourseNoticeModal';
import { CourseHome, type HomeKind } from '#/parts/course/home/CourseHome';
import { ordinary } from '#/parts/resource/courseHandlers';
import { whenIdle } from '#/platform/idle';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { put } from '#/session/session';

const kind: HomeKind = { functionsOf: getCourseFuncItems, resources: ordinary, hasClasses: true };
const READ = 1;

/** The home of an ordinary course. Students first see what was announced since they were here. */
export default function CourseDetailPage({ route }: NativeStackScreenProps<Routes, 'courseDetail'>) {
  const { item } = route.params;
  const { id: group_id, role } = item;
  const notices = useRef<CourseNoticeModalRef>(null);
  useEffect(() => {
    if (role !== STUDENT) return;
    return whenIdle(async () => {
      const unread = await getUnreadCourseNotice({ group_id });
      if (unread?.success && unread.data.list?.length) notices.current?.show(unread.data.list);
    });
  }, [group_id, role]);

  const showAll = () =>
    push('courseNotice', { title: '课程公告列表', point: course_manager_item_point(group_id, '课程公告') });
  return (
    <CourseHome item={item} kind={kind}>
      <CourseNoticeModal
        ref={notices}
        onMoreNotice={showAll}
        onReadNotice={(message_id) => put(MessageActions.updateMsgStatus({ message_id, status: READ }))}
      />
    </CourseHome>
  );
}
