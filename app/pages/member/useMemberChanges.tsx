import { useRef } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { useSubmit } from '#/components';
import type { Tried } from '#/domain/formVersions';
import { MAY_SPEAK, MUTED } from '#/domain/members';
import type { Role } from '#/domain/records';
import { getMemberRole, STUDENT } from '#/domain/roles';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { confirm, confirmRemoval } from '#/feedback/dialog';
import { saveText } from '#/flows/withOthers';
import { type Answer, withData } from '#/net/answer';
import { AssignClassModal, type AssignClassModalRef } from '#/parts/course/AssignClassModal';
import { useClasses } from '#/parts/course/useClasses';
import { ask } from '#/session/session';
import type { RootState } from '#/state';
import { type MemberNow, tellLeft } from './useMemberNow';

const CHANGES_FIGURES = '改变用户角色会影响与其相关的成绩或统计信息';

type Place = { class_id: string; class_name: string };
/** What the user calls it, how it reads, and what sends it; `now` is the class that they are in by then. */
type Choice = {
  label: string;
  read: (role: Role, place: Place) => string;
  send: (now: Place) => Promise<Answer>;
};

const placeOf = ({ class_id = '', class_name = '' }: Partial<Place>): Place => ({ class_id, class_name });

/** What staff change about a member of the open course, who is called `name`. `dialog` is the screen's to show. */
export function useMemberChanges({ member, look, learn }: MemberNow, name: string) {
  const { user_id: member_id, group_id = '', role = STUDENT, ban } = member;
  const place = placeOf(member);
  const course = useSelector(({ home }: RootState) => home.course);
  const listed = useSelector(({ home }: RootState) => home.courseClassList);
  const classes = useRef<AssignClassModalRef<(chosen: Place) => Promise<void>>>(null);
  const loadClasses = useClasses();
  const { busy, submit } = useSubmit();

  /** of these choices: the school may have them, although no answer came */
  const tried = useRef<Tried<{ text: string }>>([]);
  /** Saves a choice, unless a colleague has changed the same and the user lets that stand. */
  const save = async ({ label, read, send }: Choice, text: string, opened: string) => {
    let now = place;
    const readNow = () =>
      withData(look(), (found) => {
        if (!found) return;
        now = placeOf(found);
        return read(found.role ?? STUDENT, now);
      });
    const from = { opened, tried: tried.current };
    const answer = await saveText({ label, look: readNow, gone: tellLeft, save: () => send(now) }, text, from);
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
      if (answer?.success) learn({ ...placeOf(to), role: next });
      return answer;
    };
    return save({ label: '身份设置', read, send }, read(next, chosen ?? place), getMemberRole(before));
  };
  const moveTo = (to: Place, before: Place) => {
    const send = async () => {
      const move = { group_id, to_class_id: to.class_id, user_ids: [member_id] };
      const answer = await ask(HomeActions.moveMemberToClass(move));
      if (answer?.success) learn(placeOf(to));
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
    isMuted: ban !== MAY_SPEAK,
    busy,
    chooseRole: (next: Role, before = role) => submit(() => chooseRole(next, before)),
    chooseClass() {
      if (judgeGroupIsEnd(course)) return;
      void classes.current?.show({
        title: '选择班级',
        group_id,
        // What was tried before may have moved them, although no answer came.
        data: async (to) =>
          to.class_id === place.class_id && !tried.current.length ? classes.current?.hide() : moveTo(to, place),
        selectClass: place,
      });
    },
    mute(next: boolean) {
      if (judgeGroupIsEnd(course)) return;
      confirm('请确认', next ? `是否确认禁言${name}？` : `是否确认解除${name}禁言`, async () => {
        const wanted = next ? MUTED : MAY_SPEAK;
        learn({ ban: wanted });
        const answer = await ask(HomeActions.updateGroupMember({ group_id, member_id, ban: wanted }));
        learn({ ban: answer?.success ? wanted : ban });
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
