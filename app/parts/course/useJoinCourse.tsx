import { useRef } from 'react';
import { HomeActions } from '#/actions';
import type { Course, Role } from '#/domain/records';
import { cancel, proceed, showAlertDialog } from '#/feedback/dialog';
import { withSpinner } from '#/feedback/toast';
import { t } from '#/i18n/t';
import type { Answer } from '#/net/answer';
import { QMApi } from '#/net/api';
import { currentScreen, push } from '#/session/navigation';
import { dispatchAsync, readState } from '#/session/session';
import { ApplyJoinClassModal, type ApplyJoinClassModalRef } from './ApplyJoinClassModal';
import { enterOwnCourse } from './showCourse';

/** A refusal whose reason the user has to read in peace: the request says nothing of it. */
const EXPLAINED = 3003216;
/** Tells that reason, if it is the one, and leads to the school, which has to let the user in first; gives whether it was. */
export function explainRefusal(answer: Answer, course: Course, onEnd = () => {}) {
  const isExplained = answer?.success === false && answer.code === EXPLAINED;
  if (isExplained) void leadToSchool(answer.message, course, onEnd);
  return isExplained;
}

async function leadToSchool(reason: string, { school_id }: Course, onEnd: () => void) {
  const screen = currentScreen();
  const { userId = '' } = readState(({ auth }) => auth.user);
  const applied = await withSpinner(() => QMApi.queryUserApplyIngSchool({ userId }));
  if (!screen.isOnTop()) return onEnd();
  const pending = applied?.success && applied.data.find(({ schoolId }) => !school_id || schoolId === school_id);
  if (pending) {
    const text = `你加入${pending.schoolName ?? '学校'}的申请正在等待审核，通过后即可加入课程。`;
    return showAlertDialog('提示', text, [cancel(onEnd, '知道了')], false, onEnd);
  }
  const title = t('mine:sub_page.user_edit.handle_enter_join_school.title');
  const apply = () => {
    onEnd();
    push('userApplySchool', { title });
  };
  showAlertDialog('提示', reason, [cancel(onEnd, '确认'), proceed(title, apply)], false, onEnd);
}

const ALREADY_MEMBER = 50003;
/** Others may have let the user in since the course was looked up. */
export const isInAlready = (answer: Answer) => answer?.success === false && answer.code === ALREADY_MEMBER;

/**
 * Applies to join a course once the user has said yes, and into which class; the screen that asked closes when that went
 * well. `onEnd` is called whenever it has come to nothing. `form` is the screen's to show.
 */
export function useJoinCourse(onEnd = () => {}) {
  const modal = useRef<ApplyJoinClassModalRef>(null);
  /** Counts the forms: the user may put one away before its answer comes, and apply for another course. */
  const forms = useRef(0);
  const choose = (course: Course) => void modal.current?.show({ group_id: course.id, data: course });
  const apply = async (course: Course, class_id: string, role: Role) => {
    const { id, join_type } = course;
    const screen = currentScreen();
    const form = forms.current;
    const answer = await dispatchAsync(HomeActions.applyJoinGroup({ group_id: id, join_type, class_id, role }));
    if (!answer) return;
    const isWaiting = form === forms.current;
    if (isWaiting) modal.current?.hide();
    if (explainRefusal(answer, course, onEnd) || !isWaiting) return;
    if (isInAlready(answer)) void enterOwnCourse(id);
    if (answer.success) screen.close();
    else onEnd();
  };
  const leave = () => {
    forms.current++;
    onEnd();
  };
  return {
    join: (course: Course) =>
      showAlertDialog(
        '提示',
        '是否加入课程',
        [cancel(onEnd, '否'), { text: '是', onPress: () => choose(course) }],
        false,
        onEnd,
      ),
    form: <ApplyJoinClassModal ref={modal} onSubmit={apply} onCancel={leave} />,
  };
}
