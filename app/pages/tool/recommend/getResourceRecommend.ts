import type { Role } from '#/domain/records';
import { ADMINISTRATOR, REVIEWER, SUPERVISOR, VISITOR } from '#/domain/roles';
import { HomeApi } from '#/net/api';

const FROM_OUTSIDE: Role[] = [SUPERVISOR, ADMINISTRATOR, VISITOR, REVIEWER];
/** The server knows the role of members; all others have to send theirs. */
export const getResourceRecommend = ({ group_id, role }: { group_id: string; role: Role }) =>
  HomeApi.resourceRecommend(FROM_OUTSIDE.includes(role) ? { group_id, role } : { group_id });
