/*
 * Describes the requests for appraisals: the life of an activity, the scores that judges submit
 * and the results. Changes to the settings or the stage of an activity are read as the same
 * `Appraisal` that the lists hold, while players and results have readers of their own. Lists go
 * through `listOrEmpty`.
 */
import { Appraisal, AppraisalResults, JudgeSheet, PlayerResult } from '#/domain/appraise';
import { listOrEmpty } from '#/domain/read';
import { service } from '../../endpoint';

const inner = service('baseApi_inner');

/**
 * Both ids go with every request about a single activity. `evaluationDel` also names the two
 * fields in `inBody`, so a renamed field has to change there too.
 */
type OneActivity = { group_id: string; evaluation_activity_id: string };
/**
 * One of the two shapes must be complete: the visibility of results, or a name. Times without
 * either do not compile.
 */
type Settings = { is_judge_result_visiable: number } | { name: string; start_time?: string; end_time?: string };

/** Activities in which the members of a course appraise each other. */
export const appraisalApi = {
  queryEvaActivities: inner.get<{ group_id: string }>('evaluation/queryEvaActivities').gives(listOrEmpty(Appraisal)),
  updateEvaluationPublish: inner
    .put<OneActivity & Settings & { score_type?: number }>('evaluation/updatePublish')
    .mayGive(Appraisal),
  evaluationStart: inner.post<OneActivity>('evaluation/start').mayGive(Appraisal),
  evaluationEnd: inner.post<OneActivity>('evaluation/end').mayGive(Appraisal),
  evaluationRevoke: inner.post<OneActivity>('evaluation/revoke').mayGive(Appraisal),
  evaluationDel: inner.del<OneActivity>('evaluation/del', { inBody: ['group_id', 'evaluation_activity_id'] }),
  queryEvaJudgedByMe: inner
    .get<{ group_id: string }>('evaluation/student/queryEvaJudgedByMe')
    .gives(listOrEmpty(Appraisal)),
  queryEvaJudgedToMe: inner
    .get<{ group_id: string }>('evaluation/student/queryEvaJudgedToMe')
    .gives(listOrEmpty(Appraisal)),
  queryEvaPlayers: inner.get<OneActivity>('evaluation/judge/players').gives(JudgeSheet),
  submitEvaScores: inner.post<OneActivity & { scores: { player_id: string; score: number }[] }>(
    'evaluation/judge/submit',
  ),
  queryEvaResults: inner.get<OneActivity>('evaluation/results').gives(AppraisalResults),
  queryEvaPlayerResult: inner.get<OneActivity & { player_id: string }>('evaluation/player/result').gives(PlayerResult),
};
