/*
 * Lets staff pick a class for the selected students and dispatches the move, with a second dialog
 * for creating a class on the way. Both dialogs work with the class list in the store, so a new
 * class becomes a target once it is in that list.
 */
import { useState } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { inOneLine } from '#/domain/classes';
import { MoveMemberModal } from '#/parts/member/MoveMemberModal';
import type { MemberSelection } from '#/parts/member/useMemberSelection';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { CreateClassModal } from './CreateClassModal';

/** Moves the selected students to another class, which may be a new one. */
export function MoveToClassModal({ group_id, selection }: { group_id: string; selection: MemberSelection }) {
  // With exactly one class it is preselected. With none or several, start is undefined and the
  // user has to choose.
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  // The creation dialog is mounted only while this is true, so it begins afresh each time it is
  // opened.
  const [isCreating, setCreating] = useState(false);
  return (
    <>
      <MoveMemberModal
        selection={selection}
        targets={classes.map(({ class_id, class_name }) => ({ id: class_id, name: inOneLine(class_name) }))}
        start={classes.length === 1 ? classes[0]?.class_id : undefined}
        icon="create_class"
        missing="请选择班级"
        create={{ text: '新建班级', iconName: 'create_class', onPress: () => setCreating(true) }}
        move={(to_class_id) =>
          dispatchAsync(HomeActions.moveMemberToClass({ group_id, to_class_id, user_ids: selection.ids }))
        }
      />
      {isCreating && <CreateClassModal group_id={group_id} onClose={() => setCreating(false)} />}
    </>
  );
}
