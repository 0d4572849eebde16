/*
 * Builds a menu with the course board for everyone, plus entries about members for users who are
 * not students in courses that are not MOOCs. The course comes from the route, but the role comes
 * from the store.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useSelector } from 'react-redux';
import { MOOC } from '#/domain/courses';
import { STUDENT } from '#/domain/roles';
import { toastOnlyOnWeb } from '#/feedback/resources';
import { MenuPage, type MenuPageEntry } from '#/parts/course/CourseMenu';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { userRoleSelector } from '#/state/selectors';
import { showLocalPage } from '../showLocalPage';

const TRACE = '课堂教学活动轨迹';

/** Links to the statistics of a course, and to those of its members. */
export default function CoursePortraitPage({ route }: NativeStackScreenProps<Routes, 'coursePortrait'>) {
  const { id: group_id, course_property } = route.params.item;
  const role = useSelector(userRoleSelector);
  const isMooc = course_property === MOOC;
  const board: MenuPageEntry = {
    title: '课程看板',
    picture: require('#/assets/img/course/course_board.svg'),
    // A MOOC has its own board page, which takes the same `group_id`.
    open: () => showLocalPage({ title: '课程看板' }, isMooc ? 'mooc/groupBoard' : 'groupBoard', { group_id }),
  };
  const memberEntries: MenuPageEntry[] = [
    {
      title: '成员画像',
      picture: require('#/assets/img/course/member_portrait.svg'),
      // Passes no `user_id`, which makes the detail page start with the user's own portrait and
      // show the button for the drawer.
      open: () => push('coursePortraitDetail', { title: '成员画像' }),
    },
    {
      title: TRACE,
      picture: require('#/assets/img/course/teach_trace.svg'),
      open: () => toastOnlyOnWeb(TRACE),
      isUnavailable: true,
    },
  ];
  // Both conditions must hold: a teacher sees three entries in an ordinary course, but one in a
  // MOOC.
  const seesMembers = role !== STUDENT && !isMooc;
  return <MenuPage title="课程画像" entries={[board, ...(seesMembers ? memberEntries : [])]} />;
}
