/*
 * Builds the management menu of a course. `managementOf` picks the entries for the user's role and
 * their order, and `entries` tells what each one shows and opens. Titles and tracking points are
 * handed to the opened page through the route parameters.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { MOOC, WatchType } from '#/domain/courses';
import { type Management, managementOf } from '#/domain/rights';
import { STUDENT } from '#/domain/roles';
import { course_manager_item_point, course_member_point, course_tool_item_point } from '#/domain/trackingPoints';
import { judgeCanWatch } from '#/feedback/courses';
import { CourseMenu, type MenuPageEntry } from '#/parts/course/CourseMenu';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatch } from '#/session/session';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';

/** A menu with the settings, members and reviews of a course. */
export default function CourseManagerPage({ route }: NativeStackScreenProps<Routes, 'courseManager'>) {
  const { item } = route.params;
  const role = useSelector(userRoleSelector);
  const course = useSelector(({ home }: RootState) => home.course);
  const setting = useSelector(({ home }: RootState) => home.teamFiledSetting);
  // Loaded early for the settings page, which shows it.
  useEffect(() => dispatch(HomeActions.getCourseOutline({ group_id: item.id })), [item.id]);

  // If `judgeCanWatch` refuses, nothing opens. Otherwise the course property decides between the
  // two member pages.
  const openMembers = () => {
    if (!judgeCanWatch(WatchType.members, role, course, setting)) return;
    const page = item.course_property === MOOC ? 'courseMoocClass' : 'courseClass';
    push(page, { title: '成员', point: course_member_point() });
  };
  // Two kinds of tracking point: `named` uses the course id and the title, `asTool` a key and the
  // title. `asTool` also passes the course, which callers of `named` add themselves if the page
  // needs it.
  const named = (title: string) => ({ title, point: course_manager_item_point(item.id, title) });
  const asTool = (key: string, title: string) => ({ item, title, point: course_tool_item_point(key, title) });
  // The `Record` type makes the compiler demand an entry for each `Management` value, so the
  // lookup by name below finds one.
  const entries: Record<Management, MenuPageEntry> = {
    setting: {
      title: '课程设置',
      picture: require('#/assets/img/course/course_setting.svg'),
      // Passes no course.
      open: () => push('courseSetting', named('课程设置')),
      ignoresLimit: true,
    },
    member: {
      title: role === STUDENT ? '班级成员' : '成员管理',
      picture: require('#/assets/img/course/member_manager.svg'),
      open: openMembers,
    },
    review: {
      title: '金课评审',
      picture: require('#/assets/img/course/course_review.svg'),
      open: () => push('courseReview', { item, ...named('金课评审') }),
    },
    idea: {
      title: '督导反馈',
      picture: require('#/assets/img/course/supervision_reflect.svg'),
      // The tracking key is `supervise`, not the entry's name `idea`, so renaming one does not
      // affect the other.
      open: () => push('courseIdea', asTool('supervise', '督导反馈')),
    },
    evaluation: {
      title: '查看学生评教',
      picture: require('#/assets/img/course/tool_evaluation.svg'),
      // `CourseToolPage` opens the same page with the key `studentEvaluation`; the key tells the
      // two ways in apart.
      open: () => push('courseEvaluation', asTool('teacherEvaluation', '查看学生评教')),
    },
  };
  return <CourseMenu title="课程管理" course={item} entries={managementOf(role).map((name) => entries[name])} />;
}
