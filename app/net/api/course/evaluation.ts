/*
 * Describes requests that list evaluation activities and move them through start, end, revoke and
 * deletion. None of them names a reader, so nothing here declares the shape of their data.
 */
import { service } from '../../endpoint';

const inner = service('baseApi_inner');

/**
 * `evaluationDel` repeats both field names in `inBody`; keep the two places the same.
 */
type OneActivity = { group_id: string; evaluation_activity_id: string };

/** Evaluation activities among the members of a course. */
export const evaluationApi = {
  queryEvaActivities: inner.get<{ group_id: string }>('evaluation/queryEvaActivities'),
  updateEvaluationPublish: inner.put('evaluation/updatePublish'),
  evaluationStart: inner.post<OneActivity>('evaluation/start'),
  evaluationEnd: inner.post<OneActivity>('evaluation/end'),
  evaluationRevoke: inner.post<OneActivity>('evaluation/revoke'),
  evaluationDel: inner.del<OneActivity>('evaluation/del', { inBody: ['group_id', 'evaluation_activity_id'] }),
  queryEvaJudgedByMe: inner.get<{ group_id: string }>('evaluation/student/queryEvaJudgedByMe'),
  queryEvaJudgedToMe: inner.get<{ group_id: string }>('evaluation/student/queryEvaJudgedToMe'),
};
