/*
 * Declares the requests by which a participant finds, fills in and hands in evaluations, and by
 * which the person evaluated finds theirs. The two activity lists differ in whose id they take but
 * share one reader. An `EvaluationRequest` then identifies the result to fetch, save or submit.
 */
import {
  Evaluation,
  type EvaluationRequest,
  EvaluationResult,
  EvaluationTemplate,
  type Scores,
} from '#/domain/evaluation';
import { listOrEmpty } from '#/domain/read';
import { service } from '../../endpoint';

const qm = service('qmApi', 'qm');

/**
 * Saving and submitting share this body, but submitting also requires `score`, so a saved draft
 * needs no total.
 */
type Filled = EvaluationRequest & { advice: string; evaluationActivityResultDetailList: Scores };

/** Evaluation of teaching. Every path wants the header `schoolId`. */
export const evaluationApi = {
  getEvaluationActiveList: qm
    .get<{ participationUserId: string; siteId: string }>('evaluation/participation/activity/list')
    .gives(listOrEmpty(Evaluation)),
  saveEvaluationResult: qm.post<Filled>('evaluation/saveParticipationEvaluationResult'),
  submitEvaluationResult: qm.post<Filled & { score: number; evaluatedUserName?: string }>(
    'evaluation/submitParticipationEvaluationResult',
  ),
  getEvaluationTemplateSystem: qm
    .get<{ templateSystemId?: string | number }>('evaluation/templateSystem/')
    .gives(EvaluationTemplate),
  getEvaluationResult: qm
    .post<EvaluationRequest>('evaluation/getParticipationEvaluationResult', { isQuery: true })
    .gives(EvaluationResult),
  getBeEvaluationActiveList: qm
    .get<{ evaluatedUserId: string; siteId: string }>('evaluation/evaluatedUserId/activity/list')
    .gives(listOrEmpty(Evaluation)),
};
