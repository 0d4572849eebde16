/*
 * Fills the shared course home with the functions and resource handling of an ordinary course and
 * lays a window for announcements over it. For students, the unread announcements of the course
 * are queried, and an effect passes them to the window through its ref when they arrive. Marking
 * one as read goes out as a status update of that message.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect, useRef } from 'react';
import { MessageActions } from '#/actions';
import { useQuery } from '#/components';
import { getCourseFuncItems } from '#/domain/menuTiles';
import { READ } from '#/domain/messages';
import { STUDENT } from '#/domain/roles';
import { CourseHome, type HomeKind } from '#/parts/course/home/CourseHome';
import { showAnnouncements } from '#/parts/course/showCourse';
import { standardKind } from '#/parts/resource/courseHandlers';
import type { Routes } from '#/session/routes';
import { dispatch } from '#/session/session';
import { getUnreadCourseNotice } from './announcements';
import { CourseNoticeModal, type CourseNoticeModalRef } from './CourseNoticeModal';

/**
 * Defined outside the component, so CourseHome gets the same object on every render.
 */
const kind: HomeKind = { functionsOf: getCourseFuncItems, resources: standardKind, hasClasses: true };

/** The home of an ordinary course. Students first see unread announcements. */
export default function CourseDetailPage({ route, navigation }: NativeStackScreenProps<Routes, 'courseDetail'>) {
  const { item } = route.params;
  const { id: group_id, role } = item;
  const notices = useRef<CourseNoticeModalRef>(null);
  // Other roles pass undefined instead of a group, so there is nothing to look up for them.
  const { data: unread } = useQuery(getUnreadCourseNotice, role === STUDENT ? { group_id } : undefined, {
    once: true,
  });
  // A missing or an empty list opens no window.
  useEffect(() => {
    // If another screen is open by now, they are shown next time.
    if (unread?.list?.length && navigation.isFocused()) notices.current?.show(unread.list);
  }, [unread, navigation]);

  return (
    <CourseHome item={item} kind={kind}>
      <CourseNoticeModal
        ref={notices}
        onMoreNotice={() => showAnnouncements(group_id)}
        onReadNotice={(message_id) => dispatch(MessageActions.updateMsgStatus({ message_id, status: READ }))}
      />
    </CourseHome>
  );
}
