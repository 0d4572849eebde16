/*
 * Answers requests about assessments from two sources: the fixed assessActivities, with their
 * batches and levels, and the school's own assessments, which hold what courses have applied for.
 * An entry holds the ids of its activity and batch, so the lists look the names up when asked.
 * Applying adds an entry that the list of a course then shows, while a result appears once the
 * entry has an assessLevelName.
 */
import { courseAt } from '../course';
import { paths } from '../prefixes';
import { assessActivities } from '../records/assessments';
import { daysFromNow } from '../records/courses';
import { refuse } from '../refusal';
import { needMember, needTeacher } from '../rights';
import { Bare, on, service } from '../service';
import { anyText, optional, text } from '../shapes';

/**
 * Finds the activity or refuses with 404, so callers can take its batches and levels without a
 * check of their own.
 */
const activityOf = (id: string) => assessActivities.find((activity) => activity.id === id) ?? refuse(404, '活动不存在');

/** Assessments as the courses see them. */
export const assessmentService = service(paths.qmApi, 'qm', {
  'GET courseAssessActivityManage/assessSpace/batchInfoListBySiteId': on({ siteId: text }, (call) => {
    const { siteId } = call.fields;
    needMember(call, courseAt(call.school, siteId).id);
    return call.school.assessments
      .filter((entry) => entry.siteId === siteId)
      .map(({ activityId, batchId, addTime }) => {
        // An unknown activity refuses the whole list, but an unknown batch merely leaves batchName
        // undefined.
        const { activityName, batches } = activityOf(activityId);
        return { id: batchId, activityName, batchName: batches.find(({ id }) => id === batchId)?.batchName, addTime };
      });
  }),
  'POST courseAssessActivity/list': on({ schoolId: optional(text) }, ({ fields }) =>
    assessActivities
      .filter(({ schoolId }) => schoolId === fields.schoolId)
      .map(({ id, activityName }) => ({ id, activityName })),
  ),
  'GET courseAssessActivityBatch/batch/list': on(
    { activityId: text },
    ({ fields }) => activityOf(fields.activityId).batches,
  ),
  'GET courseAssessActivity/level/list': on({ activityId: text }, ({ fields }) => activityOf(fields.activityId).levels),
  'GET courseAssessActivityManage/getAssessResult': on({ activityId: text, siteId: text }, ({ school, fields }) =>
    school.assessments
      .filter(({ activityId, siteId }) => activityId === fields.activityId && siteId === fields.siteId)
      .flatMap(({ batchId, assessLevelName }) => (assessLevelName ? { id: batchId, assessLevelName } : [])),
  ),
  'POST courseAssessActivityManage/apply': on(
    {
      activityId: optional(text),
      applyLevelId: anyText,
      batchId: anyText,
      lastLevelId: anyText,
      applyDes: anyText,
      siteId: text,
    },
    (call) => {
      // The activityId is split off so that the check below can narrow it to a text that is there;
      // it is put back when the entry is stored.
      const { activityId, ...entry } = call.fields;
      needTeacher(call, courseAt(call.school, entry.siteId).id);
      if (!activityId || !entry.batchId || !entry.applyLevelId) return refuse(500, '请选择参与的活动、批次和申请等级');
      // A course can apply once for a batch. The activity isn't compared, so the pair of siteId
      // and batchId is what identifies an application.
      const isThere = call.school.assessments.some(
        ({ siteId, batchId }) => siteId === entry.siteId && batchId === entry.batchId,
      );
      if (isThere) refuse(500, '该课程已申请过本批次');
      call.school.assessments.push({ activityId, ...entry, addTime: daysFromNow(0) });
      return new Bare({ code: 200, msg: '申请成功', result: true });
    },
  ),
});
