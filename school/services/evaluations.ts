/*
 * Lets students fill in evaluations and shows the evaluated person the results. A form is first
 * saved as a draft with status '1' and becomes final with status '2'; both requests go through
 * `fill`, which checks the school, the person, the period and the earlier form before it stores
 * anything. The lists and the single result read the same `evaluationForms`. Handlers that concern
 * a course compare its school with the request's header, and personal ids in the fields are held
 * against the caller's own.
 */
import { courseAt, moment } from '../course';
import { paths } from '../prefixes';
import { type Evaluation, type EvaluationForm, evaluationTemplate } from '../records/evaluations';
import { refuse } from '../refusal';
import { type Call, on, service } from '../service';
import { anyText, list, number, optional, record, text } from '../shapes';

const base = {
  evaluatedSiteId: text,
  evaluatedUserId: text,
  evaluationActivityId: text,
  evaluationSystemId: text,
  evaluationTemplateId: text,
  participationUserId: text,
  termCode: text,
};
/**
 * Saving and submitting share these fields; submitting adds the score.
 */
const filled = { ...base, advice: anyText, evaluationActivityResultDetailList: list(record) };
type Asked = Call<{ evaluationActivityId: string; participationUserId: string; evaluatedSiteId: string }>;

/** Each request says in its header to which school the course belongs. */
const needSite = ({ school, header }: Pick<Call, 'school' | 'header'>, site: string) =>
  courseAt(school, site).school_id === header('schoolId') || refuse(400, '缺少参数 schoolId');

/**
 * Drafts carry '1', so they stay editable and are left out of the results.
 */
const isSubmitted = ({ status }: EvaluationForm) => status === '2';
/**
 * Activity and participant together identify a form; `fill` keeps one for each such pair.
 */
const formOf = ({ school, fields }: Pick<Asked, 'school' | 'fields'>) =>
  school.evaluationForms.find(
    (form) =>
      form.evaluationActivityId === fields.evaluationActivityId &&
      form.participationUserId === fields.participationUserId,
  );

/**
 * Leaves out the list of participants and the course's id, so the app gets neither with an
 * activity.
 */
const shown = ({ participants, siteId, ...activity }: Evaluation) => activity;

/** Keeps what a student has filled in, if it is theirs and still open. */
function fill(call: Call<Asked['fields'] & { advice: string; evaluationActivityResultDetailList: unknown[] }>) {
  const { school, me, fields } = call;
  needSite(call, fields.evaluatedSiteId);
  const activity = school.evaluations.find(({ id }) => id === fields.evaluationActivityId);
  // An unknown activity gives the same refusal as one the caller doesn't take part in.
  if (!activity?.participants.includes(me.id) || fields.participationUserId !== me.id) return refuse(403, '没有权限');
  const now = Date.now();
  // Both limits are inclusive: a form that comes exactly at `endtime` is still taken.
  if (now < moment(activity.starttime) || now > moment(activity.endtime)) return refuse(500, '不在评教时间内');
  const before = formOf(call);
  // A draft can be replaced as often as wanted within the period, a submitted form not at all.
  if (before && isSubmitted(before)) return refuse(500, '评教结果已提交，不能修改');
  // Starts as a draft without a score, even when it is being submitted; the submit handler then
  // sets the score and '2'.
  const form: EvaluationForm = {
    evaluationActivityId: activity.id,
    participationUserId: me.id,
    advice: fields.advice,
    detailList: fields.evaluationActivityResultDetailList as EvaluationForm['detailList'],
    score: 0,
    status: '1',
  };
  // Replaces the earlier draft, or just appends if there was none. The returned object is the
  // stored one, so what the submit handler assigns to it is kept without another write.
  school.evaluationForms = [...school.evaluationForms.filter((one) => one !== before), form];
  return form;
}

export const evaluationService = service(paths.qmApi, 'qm', {
  'GET evaluation/participation/activity/list': on({ participationUserId: text, siteId: text }, (call) => {
    const { school, me, fields } = call;
    needSite(call, fields.siteId);
    if (fields.participationUserId !== me.id) refuse(403, '没有权限');
    return school.evaluations
      .filter(({ siteId, participants }) => siteId === fields.siteId && participants.includes(me.id))
      .map(shown);
  }),
  'GET evaluation/evaluatedUserId/activity/list': on({ evaluatedUserId: text, siteId: text }, (call) => {
    const { school, me, fields } = call;
    needSite(call, fields.siteId);
    if (fields.evaluatedUserId !== me.id) refuse(403, '没有权限');
    return school.evaluations
      .filter(({ siteId, evaluatedUserId }) => siteId === fields.siteId && evaluatedUserId === me.id)
      .map((activity) => {
        // Drafts count as unfinished: with 30 participants, 12 submitted forms and 5 drafts, the
        // answer says 12 finished and 18 unfinished.
        const forms = school.evaluationForms.filter(
          (form) => form.evaluationActivityId === activity.id && isSubmitted(form),
        );
        // The activity's id is renamed here because each result needs an `id` of its own: activity
        // 'a1' and participant 'u7' give 'a1-u7'.
        const { id: evaluationActivityId, ...about } = shown(activity);
        return {
          ...shown(activity),
          participationNum: activity.participants.length,
          finishEvaluationNum: forms.length,
          unFinishEvaluationNum: activity.participants.length - forms.length,
          participantResultList: forms.map(({ participationUserId, score }) => ({
            ...about,
            id: `${evaluationActivityId}-${participationUserId}`,
            evaluationActivityId,
            participationUserId,
            score,
          })),
        };
      });
  }),
  'GET evaluation/templateSystem/': on({ templateSystemId: text }, ({ fields }) =>
    fields.templateSystemId === evaluationTemplate.id ? evaluationTemplate : refuse(404, '评价体系不存在'),
  ),
  'POST evaluation/getParticipationEvaluationResult': on(base, (call) => {
    const { me, fields } = call;
    needSite(call, fields.evaluatedSiteId);
    if (![fields.participationUserId, fields.evaluatedUserId].includes(me.id)) refuse(403, '没有权限');
    // Drafts are returned too, and undefined if nothing has been saved yet.
    return formOf(call);
  }),
  'POST evaluation/saveParticipationEvaluationResult': on(filled, (call) => void fill(call)),
  'POST evaluation/submitParticipationEvaluationResult': on(
    { ...filled, score: number, evaluatedUserName: optional(anyText) },
    (call) => void Object.assign(fill(call), { score: call.fields.score, status: '2' }),
  ),
});
