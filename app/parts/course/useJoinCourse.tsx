import { useRef } from 'react';
import { HomeActions } from '#/actions';
import type { Course, Role } from '#/domain/records';
import { cancel, showAlertDialog } from '#/feedback/dialog';
import type { Refused } from '#/net/answer';
import { currentScreen } from '#/session/navigation';
import { ask } from '#/session/session';
import { ApplyJoinClassModal, type ApplyJoinClassModalRef } from './ApplyJoinClassModal';

/** A refusal whose reason the user has to read in peace. */
const EXPLAINED = 3003216;
export function explainRefusal({ code, message }: Refused, onEnd = () => {}) {
  if (code !== EXPLAINED) return onEnd();
  showAlertDialog('提示', message, [{ text: '确认', onPress: onEnd }], false, onEnd);
}

/**
 * Applies to join a course once the user has said yes, and into which class; the screen that asked closes when that went
 * well. `onEnd` is called whenever it has come to nothing. `form` is the screen's to show.
 */
export function useJoinCourse(onEnd = () => {}) {
  const modal = useRef<ApplyJoinClassModalRef>(null);
  const choose = (course: Course) => void modal.current?.show({ group_id: course.id, data: course });
  const apply = async ({ id, join_type }: Course, class_id: string, role: Role) => {
    const screen = currentScreen();
    const answer = await ask(HomeActions.applyJoinGroup({ group_id: id, join_type, class_id, role }));
    if (!answer) return;
    modal.current?.hide();
    if (answer.success) return screen.close();
    explainRefusal(answer, onEnd);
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
    form: <ApplyJoinClassModal ref={modal} onSubmit={apply} onCancel={onEnd} />,
  };
}
