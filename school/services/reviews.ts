/*
 * Lets a school's reviewers score the courses that have applied in an assessment batch. The stage
 * of a batch decides what they get: courses in stage 3 are open for scoring, and those past it are
 * history. Lists, counts and details combine the applications in `school.assessments` with the
 * caller's own entry in `school.reviews`, found by course and batch. A submitted score is checked
 * against the leaves of the assessment template before it replaces the caller's earlier one. One
 * handler, for the batch's stages, is for members of the course instead.
 */
import { courseAt } from '../course';
import { paths } from '../prefixes';
import {
  type AssessedCourse,
  type AssessItem,
  assessActivities,
  assessTemplate,
  type Review,
  stagesOf,
} from '../records/assessments';
import { refuse } from '../refusal';
import { needMember } from '../rights';
import { type Call, type Caller, on, service } from '../service';
import { anyText, list, number, optional, record, text } from '../shapes';

/**
 * Stages count from 1, so this stage is `stageList[2]` and the one after it is `stageList[3]`.
 */
const REVIEW = 3;
/**
 * Flattened once at load, with each batch carrying the name and levels of its activity, so that a
 * batch id alone is enough to look them up.
 */
const batches = assessActivities.flatMap(({ id: activityId, activityName, levels, batches }) =>
  batches.map((batch) => ({ ...batch, activityId, activityName, levels })),
);
const batchOf = (id: string) => batches.find((batch) => batch.id === id) ?? refuse(404, '批次不存在');

/** Every reviewer of the school reviews every course that has applied. */
const needReviewer = ({ me }: Caller) =>
  me.departments.some(({ roleCode }) => roleCode === 'JS008') || refuse(403, '仅评审专家可以评审');

/** A course in a batch. */
type Place = { siteId: string; batchId: string };
const isIn = (place: Place) => (one: Place) => one.siteId === place.siteId && one.batchId === place.batchId;
const appliedAt = ({ school }: Caller, place: Place) =>
  school.assessments.find(isIn(place)) ?? refuse(404, '该课程未申请本批次');
/**
 * Undefined until this reviewer has submitted. There is at most one match for what `submit`
 * stores, because it replaces the earlier review.
 */
const reviewOf = ({ school, me }: Caller, place: Place) =>
  school.reviews.filter(({ userId }) => userId === me.id).find(isIn(place));

/** What is open to review, or was. */
function coursesOf(caller: Caller, isOver: boolean) {
  needReviewer(caller);
  return caller.school.assessments.filter(({ batchId }) => {
    // A batch in state 2 is in neither list: it is not yet open, and not over either.
    const { state } = stagesOf(batchOf(batchId));
    return isOver ? state > REVIEW : state === REVIEW;
  });
}

function shown(caller: Caller, entry: AssessedCourse) {
  const { activityName, levels } = batchOf(entry.batchId);
  const course = courseAt(caller.school, entry.siteId);
  // `lastLevelId` is matched against batch ids: it leads to the same course's entry in an earlier
  // batch, whose level name is shown. Without such an entry the name is null.
  const last = caller.school.assessments.find(
    ({ siteId, batchId }) => siteId === entry.siteId && batchId === entry.lastLevelId,
  );
  return {
    id: `${entry.batchId}-${entry.siteId}`,
    siteId: entry.siteId,
    siteName: course.name,
    activityName,
    expertScore: reviewOf(caller, entry)?.score ?? null,
    coursenum: 3,
    lastLevelName: last?.assessLevelName ?? null,
    applyLevelName: levels.find(({ id }) => id === entry.applyLevelId)?.levelName,
    groupName: '第一组',
    departmentName: course.department_name,
  };
}

/**
 * Only items without a `childList` can be scored; a group is replaced by the leaves beneath it, at
 * any depth.
 */
const leavesOf = (items: AssessItem[]): AssessItem[] =>
  items.flatMap((item) => (item.childList ? leavesOf(item.childList) : item));
const leaves = leavesOf(assessTemplate.templateContentList);
type Scored = { contentId: string; contentScore: number; description?: string };
/**
 * Both defaults of -1 make the test fail: a missing score is below 0, and an unknown id has a
 * maximum that no valid score can meet. For a leaf worth 10, the scores 0 to 10 pass, while 11,
 * 7.5 and the string '7' do not.
 */
const isScored = (entry: object): entry is Scored => {
  const { contentId, contentScore = -1 } = entry as Partial<Scored>;
  const { contentValue = -1 } = leaves.find(({ id }) => id === contentId) ?? {};
  return Number.isInteger(contentScore) && contentScore >= 0 && contentScore <= contentValue;
};

/** Assessments as their reviewers see them. */
export const reviewService = service(paths.qmApi, 'qm', {
  'GET courseAssessActivityManage/assessSpace/batchInfoListByUserId': on({ status: text }, (call) => {
    // Here `status` '1' asks for finished batches. In `pageSite` that is the job of
    // `batchHistoryStatus`, and `status` there separates reviewed courses ('1') from those still
    // to be reviewed.
    const courses = coursesOf(call, call.fields.status === '1');
    return batches
      .filter(({ id }) => courses.some(({ batchId }) => batchId === id))
      .map(({ id, activityName, batchCode }) => ({ id, activityName, batchCode }));
  }),
  'POST courseAssessActivityManage/assessSpace/pageSite': on(
    { status: optional(text), batchHistoryStatus: optional(text), batchId: optional(text), pageSize: number },
    (call) => {
      const { status, batchHistoryStatus, batchId, pageSize } = call.fields;
      const found = coursesOf(call, batchHistoryStatus === '1')
        .filter((entry) => !batchId || entry.batchId === batchId)
        .filter((entry) => !status || (status === '1') === Boolean(reviewOf(call, entry)));
      // `total` is counted before the cut: with 12 matches and a page size of 10, it is 12 beside
      // 10 records.
      return { total: found.length, records: found.slice(0, pageSize).map((entry) => shown(call, entry)) };
    },
  ),
  'GET courseAssessActivityManage/assessSpace/statisticsData': on({}, (call) => {
    const courses = coursesOf(call, false);
    const assessCount = courses.filter((entry) => reviewOf(call, entry)).length;
    return { totalCount: courses.length, assessCount, assessNotCount: courses.length - assessCount };
  }),
  'GET courseAssessActivityManage/assessSpace/siteApplyBatchInfo': on({ siteId: text, batchId: text }, (call) => {
    const { siteId, batchId } = call.fields;
    needMember(call, courseAt(call.school, siteId).id);
    const entry = appliedAt(call, call.fields);
    const { stageList, state, stageName } = stagesOf(batchOf(batchId));
    // A stage ends when the next one starts, so the end time is read from the following entry.
    // `state` is a count from 1, hence the `state - 1` for the current stage.
    return {
      applyLevelName: shown(call, entry).applyLevelName,
      addTime: entry.addTime,
      batchStatus: String(state),
      batchStatusName: stageName(state),
      batchStartTime: stageList[REVIEW - 1]?.startTime,
      batchEndTime: stageList[REVIEW]?.startTime,
      applyStatus: state >= REVIEW ? '同意申报' : null,
      assessLevelName: entry.assessLevelName ?? null,
      assessTime: entry.assessLevelName ? stageList[REVIEW]?.startTime : null,
      effectiveStageId: stageList[state - 1]?.stageId,
      stageList,
    };
  }),
  'GET courseAssessActivityResult/system/detailById': on({ siteId: text, batchId: text }, (call) => {
    needReviewer(call);
    appliedAt(call, call.fields);
    const given = reviewOf(call, call.fields)?.detailList ?? [];
    // Walks the template and builds new objects, since the template is shared by all requests.
    // Groups get a null score, and so do leaves that this reviewer has not scored.
    const withScore = (item: AssessItem): object => {
      if (item.childList) return { ...item, score: null, childList: item.childList.map(withScore) };
      const { contentScore = null, description = null } = given.find(({ contentId }) => contentId === item.id) ?? {};
      return { ...item, score: contentScore, scoreDescription: description };
    };
    return { ...assessTemplate, templateContentList: assessTemplate.templateContentList.map(withScore) };
  }),
  'POST courseAssessActivityResult/submitScore': on(
    {
      batchId: text,
      siteId: text,
      detailList: list(record),
      score: number,
      systemId: text,
      userId: anyText,
      userType: text,
    },
    submit,
  ),
});

type Submission = Place & { detailList: object[]; score: number; systemId: string };

/**
 * Must stay a function declaration: `reviewService` above uses it while the module loads, when a
 * const defined here would not be initialised yet.
 */
function submit(call: Call<Submission>) {
  const { school, me, fields } = call;
  const { siteId, batchId, detailList, score, systemId } = fields;
  needReviewer(call);
  appliedAt(call, fields);
  if (stagesOf(batchOf(batchId)).state !== REVIEW) refuse(500, '不在评审时间内');
  // Entries that fail the test are dropped here, and the shorter length then gives them away
  // below. The total must also match: leaves of 8 and 7 are accepted only with a `score` of 15.
  const scored = detailList.filter(isScored);
  const sum = scored.reduce((total, { contentScore }) => total + contentScore, 0);
  if (systemId !== assessTemplate.id || scored.length < detailList.length || sum !== score) refuse(400, '评分有误');
  const review: Review = { siteId, batchId, userId: me.id, score, detailList: scored };
  // Compares by identity, so just this reviewer's earlier entry for the same course and batch
  // goes. On a first submission `reviewOf` gives undefined and nothing is removed.
  school.reviews = [...school.reviews.filter((one) => one !== reviewOf(call, fields)), review];
  return true;
}
