/*
 * Provides what a member's page needs to change the role or class of the member, mute or remove
 * them, or hand the course over to them. Role, class and mute end in `merge`, which also outdates
 * any load still on its way, so an older answer can't undo the change on the screen. Role and
 * class share one dialog: whoever shows it passes the function that saves as `data`, and
 * `onSubmit` calls that with the chosen class.
 */
import { useRef } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { useSubmit } from '#/components';
import { MAY_SPEAK, MUTED } from '#/domain/members';
import type { Role } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { confirm, confirmRemoval } from '#/feedback/dialog';
import { AssignClassModal, type AssignClassModalRef } from '#/parts/course/AssignClassModal';
import { useClasses } from '#/parts/course/useClasses';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { type MemberState, toastMemberLeft } from './useMember';

const ROLE_WARNING = '改变用户角色会影响与其相关的成绩或统计信息';

type ClassRef = { class_id: string; class_name: string };
/**
 * Drops all other fields, so merging the result changes nothing but the class. An empty `class_id`
 * means no class.
 */
const classOf = ({ class_id = '', class_name = '' }: Partial<ClassRef>): ClassRef => ({ class_id, class_name });

/** What staff can change about a member of the current course. The screen has to render `dialog`. */
export function useMemberChanges({ member, load, merge }: MemberState, name: string) {
  const { user_id: member_id, group_id = '', role = STUDENT, ban } = member;
  const currentClass = classOf(member);
  const course = useSelector(({ home }: RootState) => home.course);
  const listed = useSelector(({ home }: RootState) => home.courseClassList);
  const classes = useRef<AssignClassModalRef<(chosen: ClassRef) => Promise<void>>>(null);
  const loadClasses = useClasses();
  const { busy, submit } = useSubmit();

  /** The server takes role and class together: without a `chosen` class, the current one is sent. */
  const giveRole = async (role: Role, chosen?: ClassRef) => {
    // Loads right before sending because another teacher may have moved the member since the page
    // opened; the class on the screen would undo that move. If the load fails, no role is sent.
    const now = chosen ? { success: true as const, data: chosen } : await load();
    if (!now?.success) return;
    if (!now.data) return toastMemberLeft();
    const to = classOf(now.data);
    const class_id = to.class_id || undefined;
    const answer = await dispatchAsync(
      HomeActions.updateMemberRole({ group_id, member_id, role: String(role), class_id }),
    );
    // After a failure the dialog stays open with its choice, so the user can try again.
    if (!answer?.success) return;
    merge({ ...to, role });
    classes.current?.hide();
  };
  const moveTo = async (to: ClassRef) => {
    const move = { group_id, to_class_id: to.class_id, user_ids: [member_id] };
    if (!(await dispatchAsync(HomeActions.moveMemberToClass(move)))?.success) return;
    merge(classOf(to));
    classes.current?.hide();
  };
  /** Students need a class, so one is chosen for staff who become students. */
  const chooseRole = async (next: Role) => {
    const confirmRole = (to?: ClassRef) =>
      confirm('请注意：', ROLE_WARNING, () => submit(() => giveRole(next, to)), '确认');
    // Only staff who become students go on from here. In all other cases `to` stays undefined, and
    // `giveRole` keeps the current class.
    if (role === STUDENT || next !== STUDENT) return confirmRole();
    const available = listed.length ? listed : await loadClasses(group_id);
    const [first, ...others] = available ?? [];
    // undefined means that the classes failed to load, so nothing may change. An empty list is a
    // course without classes, where the role is given without one.
    if (!available) return;
    if (!first) return giveRole(next);
    // With a single class there is nothing to choose, only the warning to confirm.
    if (!others.length) return confirmRole(first);
    return classes.current?.show({
      title: '选择教学班',
      group_id,
      data: (to) => giveRole(next, to),
      remindText: `*${ROLE_WARNING}`,
    });
  };

  return {
    role,
    currentClass,
    isMuted: ban !== MAY_SPEAK,
    busy,
    chooseRole: (next: Role) => submit(() => chooseRole(next)),
    chooseClass() {
      if (judgeGroupIsEnd(course)) return;
      void classes.current?.show({
        title: '选择班级',
        group_id,
        // Choosing the current class again closes the dialog without a request.
        data: async (to) => (to.class_id === currentClass.class_id ? classes.current?.hide() : moveTo(to)),
        selectClass: currentClass,
      });
    },
    mute(next: boolean) {
      if (judgeGroupIsEnd(course)) return;
      confirm('请确认', next ? `是否确认禁言${name}？` : `是否确认解除${name}禁言`, async () => {
        const status = next ? MUTED : MAY_SPEAK;
        // The switch moves before the answer comes; a failure puts back the `ban` from before. The
        // second `merge` also discards a load that began in between.
        merge({ ban: status });
        const answer = await dispatchAsync(HomeActions.updateGroupMember({ group_id, member_id, ban: status }));
        merge({ ban: answer?.success ? status : ban });
      });
    },
    remove() {
      if (judgeGroupIsEnd(course)) return;
      confirmRemoval('请确认', `将${name}移出课程后，会对其成绩造成影响，请确认是否继续？`, () =>
        submit(() => dispatchAsync(HomeActions.deleteGroupMember({ group_id, member_id }))),
      );
    },
    transfer() {
      if (judgeGroupIsEnd(course)) return;
      const warning = `该操作会将课程所属权转移给${name}，自己则变为教师角色，失去部分课程权限，是否确认操作？`;
      confirm('请确认', warning, () =>
        submit(() => dispatchAsync(HomeActions.changeGroupCreator({ group_id, target_user_id: member_id }))),
      );
    },
    dialog: <AssignClassModal ref={classes} onSubmit={(save, chosen) => save(chosen)} />,
  };
}
