import { useSelector } from 'react-redux';
import { judgeRoleHasCourseOperationWeight } from '#/domain/roles';
import { userRoleSelector } from '#/state/selectors';

export const POLL = 15_000;

/**
 * How often a list of the open course is asked for while it shows, where no event tells of what colleagues add, rename or
 * move: `useAnswer(…, { every: useStaffPoll() })`. Two hundred students have it anew when they come back to it.
 */
export const useStaffPoll = () => (judgeRoleHasCourseOperationWeight(useSelector(userRoleSelector)) ? POLL : undefined);
