import { useEffect, useRef, useState } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { useSubmit } from '#/components';
import { MAY_SPEAK, MUTED } from '#/domain/members';
import type { Member, Role } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { confirm, confirmRemoval } from '#/feedback/dialog';
import { AssignClassModal, type AssignClassModalRef } from '#/parts/course/AssignClassModal';
import { useClasses } from '#/parts/course/useClasses';
import { ask } from '#/session/session';
import type { RootState } from '#/state';

const CHANGES_FIGURES = '改变用户角色会影响与其相关的成绩或统计信息';

type Place = { class_id: string; class_name: string };
/** What choosing a class is for: to become a student there, or to move there. */
type Purpose = 'role' | 'class';

/** What staff change about a member of the open course, who is called `name`. `dialog` is the screen's to show. */
export function useMemberChanges(member: Member, name: string) {
  const { user_id: member_id, group_id = '' } = member;
  const course = useSelector(({ home }: RootState) => home.course);
  const listed = useSelector(({ home }: RootState) => home.courseClassList);
  const [role, setRole] = useState(member.role ?? STUDENT);
  const [isMuted, setMuted] = useState(member.ban !== MAY_SPEAK);
  const [place, setPlace] = useState<Place>({ class_id: member.class_id ?? '', class_name: member.class_name ?? '' });
  // Others change people, too.
  const known = useSelector(({ home }: RootState) => home.courseMembers.find(({ user_id }) => user_id === member_id));
  useEffect(() => {
    if (!known) return;
    setRole(known.role ?? STUDENT);
    setMuted(known.ban !== MAY_SPEAK);
    const own = listed.find(({ class_id }) => class_id === known.class_id);
    if (own) setPlace(own);
  }, [known, listed]);
  const classes = useRef<AssignClassModalRef<Purpose>>(null);
  const loadClasses = useClasses();
  const { busy, submit } = useSubmit();

  const giveRole = async (next: Role, to: Place) => {
    const class_id = to.class_id || undefined;
    const answer = await ask(HomeActions.updateMemberRole({ group_id, member_id, role: String(next), class_id }));
    if (!answer?.success) return;
    setRole(next);
    setPlace(to);
    classes.current?.hide();
  };
  const moveTo = async (to: Place) => {
    if (to.class_id !== place.class_id) {
      const answer = await ask(
        HomeActions.moveMemberToClass({ group_id, to_class_id: to.class_id, user_ids: [member_id] }),
      );
      if (!answer?.success) return;
      setPlace(to);
    }
    classes.current?.hide();
  };
  const confirmRole = (next: Role, to: Place) =>
    confirm('请注意：', CHANGES_FIGURES, () => submit(() => giveRole(next, to)), '确认');
  /** Students are in a class: staff who become students need one. */
  const chooseRole = async (next: Role) => {
    if (next === role) return;
    if (role === STUDENT || next !== STUDENT) return confirmRole(next, place);
    const there = listed.length ? listed : await loadClasses(group_id);
    const [first, ...others] = there ?? [];
    if (!there) return;
    if (!first) return giveRole(next, place);
    if (!others.length) return confirmRole(next, first);
    return classes.current?.show({ title: '选择教学班', group_id, data: 'role', remindText: `*${CHANGES_FIGURES}` });
  };

  return {
    role,
    place,
    isMuted,
    busy,
    chooseRole: (next: Role) => submit(() => chooseRole(next)),
    chooseClass() {
      if (judgeGroupIsEnd(course)) return;
      void classes.current?.show({ title: '选择班级', group_id, data: 'class', selectClass: place });
    },
    mute(next: boolean) {
      if (judgeGroupIsEnd(course)) return;
      confirm('请确认', next ? `是否确认禁言${name}？` : `是否确认解除${name}禁言`, async () => {
        setMuted(next);
        const answer = await ask(HomeActions.updateGroupMember({ group_id, member_id, ban: next ? MUTED : MAY_SPEAK }));
        if (!answer?.success) setMuted(!next);
      });
    },
    remove() {
      if (judgeGroupIsEnd(course)) return;
      confirmRemoval('请确认', `将${name}移出课程后，会对其成绩造成影响，请确认是否继续？`, () =>
        submit(() => ask(HomeActions.deleteGroupMember({ group_id, member_id }))),
      );
    },
    transfer() {
      if (judgeGroupIsEnd(course)) return;
      const warning = `该操作会将课程所属权转移给${name}，自己则变为教师角色，失去部分课程权限，是否确认操作？`;
      confirm('请确认', warning, () =>
        submit(() => ask(HomeActions.changeGroupCreator({ group_id, target_user_id: member_id }))),
      );
    },
    dialog: (
      <AssignClassModal
        ref={classes}
        onSubmit={(purpose, chosen) => (purpose === 'class' ? moveTo(chosen) : giveRole(STUDENT, chosen))}
      />
    ),
  };
}
