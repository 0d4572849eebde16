import type { Application, Member, Role } from '#/domain/records';
import type { FoundAccount } from '#/domain/study';
import { service } from '../../endpoint';

const inner = service('baseApi_inner');

/** Members of a course, applications and invitations. */
export const memberApi = {
  queryMembers: inner.get<{ group_id: string; random?: number }, Member[]>('group/queryMembers'),
  updateMember: inner.post<{ group_id: string; member_id: string; nickname?: string; ban?: number }>(
    'group/updateMember',
  ),
  updateRole: inner.post<{ group_id: string; member_id: string; role: string; class_id?: string }, Member>(
    'group/updateRole',
  ),
  deleteMember: inner.post<{ group_id: string; member_id: string }>('group/delMember'),
  groupVerify: inner.post<{ group_id: string; verify: number; member_id: string; class_id?: string }>('group/verify'),
  getGroupApply: inner.get<
    { group_id: string; msg_codes: number; page_index: number; page_size: number },
    { list: Application[] }
  >('message/im/group/apply'),
  inviteMember: inner.post<{ group_id: string; member_id: string; role: Role }>('group/invite'),
  verifyInvite: inner.post<{ group_id: string; verify: number; nickname: string; class_id?: string; role: Role }>(
    'group/verifyInvite',
  ),
  groupVerifyAll: inner.post<{ group_id: string; verify: number }>('group/member/verify_invite/all'),
  groupMemberVerifyInviteBatch: inner.post<{ group_id: string; apply_msg_ids: string[]; verify: number }>(
    'group/member/verify_invite/batch',
  ),
  groupChangeCreator: inner.post<{ group_id: string; target_user_id: string }, Pick<Member, 'user_id' | 'role'>[]>(
    'group/member/changecreator',
  ),
  queryMemberApplyInfo: inner.get<{ group_id: string; username: string }, FoundAccount[]>('group/member/apply/info'),
  queryMoocMembers: inner.post<
    {
      group_id: string;
      /** this and the next three may be empty */
      class_id: string;
      name: string;
      student_number: string;
      keyword: string;
      page: number;
      page_size: number;
    },
    { data: Member[] }
  >('group/mooc/queryMembers'),
};
