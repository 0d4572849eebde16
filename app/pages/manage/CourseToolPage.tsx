/*
 * Builds the tools menu of a course from the user's role: `courseToolsOf` gives the names in
 * order, and each is looked up in `entries`. Opening a tool passes its title and tracking point
 * along.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useSelector } from 'react-redux';
import { courseToolsOf, type Tool } from '#/domain/rights';
import { STUDENT } from '#/domain/roles';
import { course_tool_item_point } from '#/domain/trackingPoints';
import { CourseMenu, type MenuPageEntry } from '#/parts/course/CourseMenu';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { userRoleSelector } from '#/state/selectors';

/** A menu with the tools of a course. */
export default function CourseToolPage({ route }: NativeStackScreenProps<Routes, 'courseTool'>) {
  const { item } = route.params;
  const role = useSelector(userRoleSelector);
  // Called inside the `open` functions, so a point is made when a tool is opened and not on each
  // render.
  const named = (key: string, title: string) => ({ title, point: course_tool_item_point(key, title) });
  // Students get a page of their own; all other roles share the teacher's page, and the tracking
  // key gets the ending `-t`.
  const openAppraisals = () =>
    role === STUDENT
      ? push('courseStudentAppraise', { item, ...named('crowdReview', '评价活动') })
      : push('courseTeacherAppraise', { item, ...named('crowdReview-t', '评价活动') });

  // A new `Tool` value does not compile until it has an entry here.
  const entries: Record<Tool, MenuPageEntry> = {
    wrong_book: {
      title: '错题本',
      picture: require('#/assets/img/course/tool_wrong.svg'),
      // Unlike the other tools, this one is not given the course.
      open: () => push('courseWrongBook', named('wrongBook', '错题本')),
    },
    appraise: {
      title: '评价活动',
      picture: require('#/assets/img/course/tool_appraise.svg'),
      open: openAppraisals,
    },
    evaluation: {
      title: '学生评教',
      picture: require('#/assets/img/course/tool_evaluation.svg'),
      open: () => push('courseEvaluation', { item, ...named('studentEvaluation', '学生评教') }),
    },
    reflect: {
      title: '教学反思',
      picture: require('#/assets/img/course/tool_reflect.svg'),
      open: () => push('courseReflect', { item, ...named('introspection', '教学反思') }),
    },
  };
  return <CourseMenu title="课程工具" course={item} entries={courseToolsOf(role).map((name) => entries[name])} />;
}
