/*
 * Defines the actions for the members of a course, their applications and their invitations. One
 * application, a batch or all of them can be decided, and each of these takes the same `Verdict`.
 * Only `verify` declares a result, so a caller who needs to know how an application ended
 * dispatches that one.
 */
import type { Member, Role } from '#/domain/records';
import { action, type ListChange } from '../action';

/** 1 agree, 2 refuse */
type Verdict = number;

/**
 * The answer to an invitation, sent by `verifyInvite`. It carries the nickname and role as well as
 * the verdict, and these are required even when `verify` is 2, a refusal.
 */
type InvitationAnswer = {
  group_id: string;
  verify: Verdict;
  nickname: string;
  class_id?: string;
  role: Role;
  message_id: string;
  isMsgCenter?: boolean;
  /** 0 when only unread messages are shown */
  msg_status?: number | null;
};

/** Members of a course, applications and invitations. */
export const memberActions = {
  getGroupMembers: action<{ group_id: string }>('GROUP_GET_GROUP_MEMBERS'),
  setGroupMembers: action<ListChange<Member>>('GROUP_SET_GROUP_MEMBERS'),
  changeGroupCreator: action<{ group_id: string; target_user_id: string }>('GROUP_CHANGE_GROUP_CREATOR'),
  updateGroupMember: action<{ group_id: string; member_id: string; nickname?: string; ban?: number }>(
    'GROUP_UPDATE_GROUP_MEMBER',
  ),
  updateMemberRole: action<{
    group_id: string;
    member_id: string;
    /**
     * Any string passes the compiler here, whereas `inviteMember` accepts only a `Role`.
     */
    role: string;
    class_id?: string;
  }>('GROUP_UPDATE_MEMBER_ROLE'),
  deleteGroupMember: action<{ group_id: string; member_id: string }>('GROUP_DELETE_GROUP_MEMBER'),
  /** Resolves with the state of the application: another teacher may have decided before. */
  verify: action<
    { group_id: string; verify: Verdict; member_id: string; class_id?: string; message_id: string },
    number
  >('GROUP_VERIFY'),
  verifyAll: action<{ group_id: string; verify: Verdict }>('GROUP_VERIFY_ALL'),
  verifyInvite: action<InvitationAnswer>('GROUP_VERIFY_INVITE'),
  verifyBatch: action<{ group_id: string; apply_msg_ids: string[]; verify: Verdict }>('GROUP_VERIFY_BATCH'),
  inviteMember: action<{ group_id: string; member_id: string; role: Role }>('GROUP_INVITE_MEMBER'),
};
