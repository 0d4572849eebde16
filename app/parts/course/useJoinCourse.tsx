import { useRef } from 'react';
import { HomeActions } from '#/actions';
import { joinProblem } from '#/domain/joining';
import type { Course, Role } from '#/domain/records';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { cancelButton, confirmButton, showAlertDialog } from '#/feedback/dialog';
import { toast_fail, withSpinner } from '#/feedback/toast';
import { t } from '#/i18n/t';
import { QMApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';
import { currentScreen, push } from '#/session/navigation';
import { dispatchAsync, readState } from '#/session/session';
import { ApplyJoinClassModal, type ApplyJoinClassModalRef } from './ApplyJoinClassModal';
import { enterOwnCourse } from './showCourse';

/** The server's code for a refusal that needs a dialog: the request itself shows no toast for it. */
const NEEDS_SCHOOL_CODE = 3003216;
/**
 * If the response is that refusal, explains it and offers to join the course's school first. Returns whether it was.
 */
export function explainRefusal(answer: ApiResponse, course: Course, onEnd = () => {}) {
  const isExplained = answer?.success === false && answer.code === NEEDS_SCHOOL_CODE;
  if (isExplained) void offerToJoinSchool(answer.message, course, onEnd);
  return isExplained;
}

async function offerToJoinSchool(reason: string, { school_id }: Course, onEnd: () => void) {
  const screen = currentScreen();
  const { userId = '' } = readState(({ auth }) => auth.user);
  const applications = await withSpinner(() => QMApi.queryUserApplyIngSchool({ userId }));
  if (!screen.isOnTop()) return onEnd();
  const pending =
    applications?.success && applications.data.find(({ schoolId }) => !school_id || schoolId === school_id);
  if (pending) {
    const text = `你加入${pending.schoolName ?? '学校'}的申请正在等待审核，通过后即可加入课程。`;
    return showAlertDialog('提示', text, [cancelButton(onEnd, '知道了')], false, onEnd);
  }
  const title = t('mine:sub_page.user_edit.handle_enter_join_school.title');
  const apply = () => {
    onEnd();
    push('userApplySchool', { title });
  };
  showAlertDialog('提示', reason, [cancelButton(onEnd, '确认'), confirmButton(title, apply)], false, onEnd);
}

const ALREADY_MEMBER_CODE = 50003;
/** A teacher may have added the user since the course was loaded. */
export const isAlreadyMember = (answer: ApiResponse) =>
  answer?.success === false && answer.code === ALREADY_MEMBER_CODE;

/**
 * Returns `join`, which says why the user can't join the course, or asks for confirmation and a class, and then applies.
 * The current screen closes if that succeeds; otherwise `onEnd` is called. The screen has to render `form`.
 */
export function useJoinCourse(onEnd = () => {}) {
  const modal = useRef<ApplyJoinClassModalRef>(null);
  /** Counts the forms: the user may close one before its response arrives, and apply for another course. */
  const lastFormId = useRef(0);
  const chooseClass = (course: Course) => void modal.current?.show({ group_id: course.id, data: course });
  const apply = async (course: Course, class_id: string, role: Role) => {
    const { id, join_type } = course;
    const screen = currentScreen();
    const formId = lastFormId.current;
    const answer = await dispatchAsync(HomeActions.applyJoinGroup({ group_id: id, join_type, class_id, role }));
    if (!answer) return;
    const isFormOpen = formId === lastFormId.current;
    if (isFormOpen) modal.current?.hide();
    if (explainRefusal(answer, course, onEnd) || !isFormOpen) return;
    if (isAlreadyMember(answer)) void enterOwnCourse(id);
    if (answer.success) screen.close();
    else onEnd();
  };
  const cancelForm = () => {
    lastFormId.current++;
    onEnd();
  };
  const join = (course: Course) => {
    const { user } = readState(({ auth }) => auth);
    const problem = joinProblem(course, user.id);
    if (problem) toast_fail(problem);
    if (problem || judgeGroupIsEnd(course)) return onEnd();
    const answers = [cancelButton(onEnd, '否'), { text: '是', onPress: () => chooseClass(course) }];
    showAlertDialog('提示', '是否加入课程', answers, false, onEnd);
  };
  return {
    join,
    form: <ApplyJoinClassModal ref={modal} onSubmit={apply} onCancel={cancelForm} />,
  };
}
