import { useEffect, useRef, useState } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { useSubmit } from '#/components';
import type { Tried } from '#/domain/formVersions';
import { MAY_SPEAK, MUTED } from '#/domain/members';
import type { Member, Role } from '#/domain/records';
import { getMemberRole, STUDENT } from '#/domain/roles';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { confirm, confirmRemoval } from '#/feedback/dialog';
import { updateMember } from '#/flows/course/members';
import { memberNow } from '#/flows/courseCalls';
import { saveText } from '#/flows/withOthers';
import { type Answer, withData } from '#/net/answer';
import { AssignClassModal, type AssignClassModalRef } from '#/parts/course/AssignClassModal';
import { useClasses } from '#/parts/course/useClasses';
import { ask, select } from '#/session/session';
import type { RootState } from '#/state';
import { tellLeft } from './useMemberName';

const CHANGES_FIGURES = '改变用户角色会影响与其相关的成绩或统计信息';

type Place = { class_id: string; class_name: string };
/** What the user calls it, how it reads, and what sends it; `now` is the class that they are in by then. */
type Choice = {
  label: string;
  read: (role: Role, place: Place) => string;
  send: (now: Place) => Promise<Answer>;
};

const classNamed = (id: string) =>
  select(({ home }) => home.courseClassList).find(({ class_id }) => class_id === id)?.class_name ?? '';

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
  const classes = useRef<AssignClassModalRef<(chosen: Place) => Promise<void>>>(null);
  const loadClasses = useClasses();
  const { busy, submit } = useSubmit();

  /** of these choices: the school may have them, although no answer came */
  const tried = useRef<Tried<{ text: string }>>([]);
  const loadMember = async () => {
    const answer = await memberNow({ ...member, group_id });
    const class_id = answer?.success && answer.data?.class_id;
    // A colleague may have made the class just before.
    if (class_id && !classNamed(class_id)) await ask(HomeActions.getClassList({ group_id }));
    return answer;
  };
  /** Saves a choice, unless a colleague has changed the same and the user lets that stand. */
  const save = async ({ label, read, send }: Choice, text: string, opened: string) => {
    let now = place;
    const look = () =>
      withData(loadMember(), (found) => {
        if (!found) return;
        const { role = STUDENT, class_id = '' } = found;
        now = { class_id, class_name: classNamed(class_id) };
        updateMember(group_id, member_id, { role, class_id });
        setRole(role);
        setPlace(now);
        return read(role, now);
      });
    const from = { opened, tried: tried.current };
    const answer = await saveText({ label, look, gone: tellLeft, save: () => send(now) }, text, from);
    if (!answer?.success) return;
    tried.current = [];
    classes.current?.hide();
  };
  /** Where no class is `chosen`, they stay in theirs. */
  const giveRole = (next: Role, before: Role, chosen?: Place) => {
    const read = (role: Role, { class_name }: Place) =>
      role === STUDENT && next === STUDENT && class_name ? `学生（${class_name}）` : getMemberRole(role);
    const send = async (now: Place) => {
      const to = chosen ?? now;
      const class_id = to.class_id || undefined;
      const answer = await ask(HomeActions.updateMemberRole({ group_id, member_id, role: String(next), class_id }));
      if (answer?.success) {
        setRole(next);
        setPlace(to);
      }
      return answer;
    };
    return save({ label: '身份设置', read, send }, read(next, chosen ?? place), getMemberRole(before));
  };
  const moveTo = (to: Place, before: Place) => {
    const send = async () => {
      const move = { group_id, to_class_id: to.class_id, user_ids: [member_id] };
      const answer = await ask(HomeActions.moveMemberToClass(move));
      if (answer?.success) setPlace(to);
      return answer;
    };
    return save({ label: '班级', read: (_, { class_name }) => class_name, send }, to.class_name, before.class_name);
  };
  /** Students are in a class: staff who become students need one. */
  const chooseRole = async (next: Role, before: Role) => {
    const confirmRole = (to?: Place) =>
      confirm('请注意：', CHANGES_FIGURES, () => submit(() => giveRole(next, before, to)), '确认');
    if (before === STUDENT || next !== STUDENT) return confirmRole();
    const there = listed.length ? listed : await loadClasses(group_id);
    const [first, ...others] = there ?? [];
    if (!there) return;
    if (!first) return giveRole(next, before);
    if (!others.length) return confirmRole(first);
    return classes.current?.show({
      title: '选择教学班',
      group_id,
      data: (to) => giveRole(next, before, to),
      remindText: `*${CHANGES_FIGURES}`,
    });
  };

  return {
    role,
    place,
    isMuted,
    busy,
    chooseRole: (next: Role, before = role) => submit(() => chooseRole(next, before)),
    chooseClass() {
      if (judgeGroupIsEnd(course)) return;
      void classes.current?.show({
        title: '选择班级',
        group_id,
        data: async (to) => (to.class_id === place.class_id ? classes.current?.hide() : moveTo(to, place)),
        selectClass: place,
      });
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
    dialog: <AssignClassModal ref={classes} onSubmit={(save, chosen) => save(chosen)} />,
  };
}
