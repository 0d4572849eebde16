/*
 * Describes the requests that list the members of a course, change their role or name, remove
 * them, and answer applications and invitations. Single decisions are sent with `isSilent`, those
 * on many at once are not. Handing a course over is read as a list of user ids with their roles,
 * since more than one member can change by it.
 */
import { list, listOrEmpty, number, record, text } from '#/domain/read';
import { Application, FoundAccount, Member, type Role } from '#/domain/records';
import { service } from '../../endpoint';

const inner = service('baseApi_inner');

/** Members of a course, applications and invitations. */
export const memberApi = {
  /** `random` is the current time, so that no cache responds. */
  queryMembers: inner.get<{ group_id: string; random?: number }>('group/queryMembers').gives(list(Member)),
  updateMember: inner.post<{ group_id: string; member_id: string; nickname?: string; ban?: number }>(
    'group/updateMember',
  ),
  updateRole: inner
    .post<{ group_id: string; member_id: string; role: string; class_id?: string }>('group/updateRole')
    .mayGive(Member),
  deleteMember: inner.post<{ group_id: string; member_id: string }>('group/delMember'),
  groupVerify: inner.post<{ group_id: string; verify: number; member_id: string; class_id?: string }>('group/verify', {
    isSilent: true,
  }),
  getGroupApply: inner
    .get<{ group_id: string; msg_codes: number; page_index: number; page_size: number }>('message/im/group/apply')
    .gives(record({ list: list(Application) }, {})),
  inviteMember: inner.post<{ group_id: string; member_id: string; role: Role }>('group/invite'),
  verifyInvite: inner.post<{ group_id: string; verify: number; nickname: string; class_id?: string; role: Role }>(
    'group/verifyInvite',
    { isSilent: true },
  ),
  groupVerifyAll: inner.post<{ group_id: string; verify: number }>('group/member/verify_invite/all'),
  groupMemberVerifyInviteBatch: inner.post<{ group_id: string; apply_msg_ids: string[]; verify: number }>(
    'group/member/verify_invite/batch',
  ),
  groupChangeCreator: inner
    .post<{ group_id: string; target_user_id: string }>('group/member/changecreator')
    .mayGive(list(record({ user_id: text, role: number }, {}))),
  queryMemberApplyInfo: inner
    .get<{ group_id: string; username: string }>('group/member/apply/info')
    .gives(listOrEmpty(FoundAccount)),
  queryMoocMembers: inner
    .post<{
      /**
       * The only text field here that has to be filled; the search is within this course.
       */
      group_id: string;
      /** this and the next three may be empty */
      class_id: string;
      /**
       * The type requires the filters even when unused: a caller passes an empty string and does
       * not leave the field out.
       */
      name: string;
      student_number: string;
      keyword: string;
      /**
       * Called `page` here but `page_index` in `getGroupApply`, so the paging fields of one do not
       * fit the other.
       */
      page: number;
      /**
       * The returned `count` covers all pages, so it is divided by this size to find how many
       * there are: 45 members at 20 a page make 3 pages, the last with 5.
       */
      page_size: number;
    }>('group/mooc/queryMembers', { isQuery: true })
    .gives(record({ data: list(Member) }, { /** of all pages */ count: number })),
};
