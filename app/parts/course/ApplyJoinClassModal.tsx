/*
 * Lets a parent open a form through a ref and get back the chosen class and role. Calling show
 * loads the classes first, and only a list with entries puts the form on screen. The form holds
 * its own selection and lock, and hands the result to onSubmit. It doesn't close itself after
 * that: the parent calls hide.
 */
import { type Ref, useImperativeHandle, useState } from 'react';
import { ModalCard, type SelectItem, SelectRow } from '#/components';
import type { Course, Role } from '#/domain/records';
import { ASSISTANT, STUDENT, TEACHER } from '#/domain/roles';
import { ensure } from '#/feedback/checks';
import { toast_info } from '#/feedback/toast';
import { useClasses } from './useClasses';

export type ApplyJoinClassModalRef = { show(request: { group_id: string; data: Course }): Promise<void>; hide(): void };

type ApplyJoinClassModalProps = {
  /** The form stays locked until the returned promise settles. */
  onSubmit: (course: Course, class_id: string, role: Role) => Promise<void>;
  /** Called when the user cancels, or when the course has no classes. */
  onCancel?: () => void;
  ref?: Ref<ApplyJoinClassModalRef>;
};
type Opened = { data: Course; classes: SelectItem<string>[] };

/**
 * Asks which class of a course the user wants to join, and in which role. For courses without classes it doesn't open.
 */
export function ApplyJoinClassModal({ onSubmit, onCancel = () => {}, ref }: ApplyJoinClassModalProps) {
  const [opened, setOpened] = useState<Opened>();
  const loadClasses = useClasses();
  const hide = () => setOpened(undefined);
  const cancel = () => {
    hide();
    onCancel();
  };
  // Has no dependency list, so the handle is renewed on each render and show calls the latest
  // onCancel.
  useImperativeHandle(ref, () => ({
    show: async ({ group_id, data }) => {
      const classes = await loadClasses(group_id);
      // Covers both a missing list and an empty one, so Application can count on at least one
      // class.
      if (!classes?.length) return onCancel();
      setOpened({ data, classes: classes.map(({ class_id, class_name }) => ({ label: class_name, value: class_id })) });
    },
    hide,
  }));
  // Unmounting on hide drops the selection, so the next opening starts again with the first class
  // and the student role.
  return opened && <Application {...opened} onCancel={cancel} onSubmit={onSubmit} />;
}

const ROLES: SelectItem<Role>[] = [
  { label: '学生', value: STUDENT },
  { label: '助教', value: ASSISTANT },
  { label: '老师', value: TEACHER },
];

type ApplicationProps = Opened & { onCancel: () => void; onSubmit: ApplyJoinClassModalProps['onSubmit'] };

function Application({ data, classes, onCancel, onSubmit }: ApplicationProps) {
  const [selectClass, setSelectClass] = useState(classes[0]?.value ?? '');
  const [selectRole, setSelectRole] = useState<Role>(STUDENT);
  const [busy, setBusy] = useState(false);
  const submit = async () => {
    if (!ensure(selectClass !== '', '请选择班级', toast_info)) return;
    setBusy(true);
    // The selected class goes along with every role, though its row shows only for students.
    await onSubmit(data, selectClass, selectRole);
    setBusy(false);
  };
  return (
    <ModalCard title="申请设置" busy={busy} onCancel={onCancel} onSubmit={() => void submit()}>
      {selectRole === STUDENT && (
        <SelectRow name="教学班级" data={classes} value={selectClass} onValueChange={setSelectClass} />
      )}
      <SelectRow name="课内身份" data={ROLES} value={selectRole} onValueChange={setSelectRole} />
    </ModalCard>
  );
}
