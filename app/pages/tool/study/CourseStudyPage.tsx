/*
 * Builds the study menu of a course from the entries that `studyEntries` gives for the user's role
 * and the course. Each entry is joined by its key with a picture and, if there is one, a function
 * that opens its screen. An entry without such a function stays in the menu, but is marked as
 * unavailable and answers a press with a toast.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useSelector } from 'react-redux';
import { STUDENT } from '#/domain/roles';
import { type StudyEntry, studyEntries } from '#/domain/studyMenu';
import { course_study_item_point, course_tool_item_point } from '#/domain/trackingPoints';
import { toastOnlyOnWeb } from '#/feedback/resources';
import { MenuPage } from '#/parts/course/CourseMenu';
import { useCourseId } from '#/parts/course/useCourseId';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { readState } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import { showLocalPage } from '../showLocalPage';

/**
 * The full `Record` makes the compiler demand a picture for each new entry, whereas `screens` is
 * partial and may lack one.
 */
const pictures: Record<StudyEntry, number> = {
  portrait_my: require('#/assets/img/course/my_portrait.svg'),
  rank: require('#/assets/img/course/course_rank.svg'),
  course_task: require('#/assets/img/course/course_task.svg'),
  study_length: require('#/assets/img/course/study_length.svg'),
  sign_teach: require('#/assets/img/course/course_sign.svg'),
  sign_study: require('#/assets/img/course/course_sign.svg'),
  performance: require('#/assets/img/course/course_performance.svg'),
  appraise: require('#/assets/img/course/tool_appraise.svg'),
  achievement: require('#/assets/img/course/review_grade.svg'),
  wrong_book: require('#/assets/img/course/tool_wrong.svg'),
};

/** Links to statistics on the students of a course; students only see their own. */
export default function CourseStudyPage({ route }: NativeStackScreenProps<Routes, 'courseStudy'>) {
  const role = useSelector(userRoleSelector);
  const group_id = useCourseId();
  // The title serves both as the heading of the opened page and in its tracking point, so changing
  // a title here changes what is tracked.
  const named = (title: string) => ({ title, point: course_study_item_point(group_id, role, title) });

  /** Entries without a screen are only available on the web. */
  const screens: Partial<Record<StudyEntry, () => void>> = {
    // The user id is read at the moment of the press, so the page need not subscribe to it.
    portrait_my: () =>
      push('coursePortraitDetail', { user_id: readState(({ auth }) => auth.user.id ?? ''), ...named('我的画像') }),
    rank: () => showLocalPage(named('排行榜'), 'groupRank', { group_id }),
    sign_teach: () => push('courseTeachSign', named('签到记录')),
    sign_study: () => push('courseStudySign', named('签到记录')),
    wrong_book: () =>
      push('courseWrongBook', { title: '错题本', point: course_tool_item_point('wrongBook', '错题本') }),
  };
  // A key missing from `screens` decides both the toast and the mark, so adding a function there
  // is enough to enable an entry.
  const entries = studyEntries(role, route.params.item).map(({ key, title }) => ({
    title,
    picture: pictures[key],
    open: screens[key] ?? (() => toastOnlyOnWeb(title)),
    isUnavailable: !screens[key],
  }));
  return <MenuPage title={role === STUDENT ? '我的学情' : '学生学情'} entries={entries} />;
}
