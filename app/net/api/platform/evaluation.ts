import { service } from '../../endpoint';

const qm = service('qmApi', 'qm');

/** Evaluation of teaching. */
export const evaluationApi = {
  getEvaluationActiveList: qm.get('evaluation/participation/activity/list'),
  saveEvaluationResult: qm.post('evaluation/saveParticipationEvaluationResult'),
  submitEvaluationResult: qm.post('evaluation/submitParticipationEvaluationResult'),
  getEvaluationTemplateSystem: qm.get('evaluation/templateSystem/'),
  getEvaluationResult: qm.post('evaluation/getParticipationEvaluationResult'),
  getBeEvaluationActiveList: qm.get('evaluation/evaluatedUserId/activity/list'),
};
