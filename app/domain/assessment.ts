import { Criterion, isScored } from './evaluation';
import { list, number, pageOf, type Read, record, text, time } from './read';

/* Courses are assessed in activities of the school, each with batches, and with levels for which courses apply. */

/** A batch as it is listed for a course or for a reviewer. */
export const AssessBatchInfo = record(
  { id: text },
  { activityName: text, batchName: text, batchCode: text, addTime: time },
);
export type AssessBatchInfo = Read<typeof AssessBatchInfo>;

export const AssessActivity = record({ id: text }, { activityName: text });
export const AssessBatch = record({ id: text }, { batchName: text });
export const AssessLevel = record({ id: text }, { levelName: text });
/** A level at which a course was assessed before. */
export const AssessResult = record({ id: text }, { assessLevelName: text });

/** Applies a course for a level; what was not chosen is an empty text. */
export type AssessApplication = {
  activityId?: string;
  applyLevelId: string;
  batchId: string;
  lastLevelId: string;
  applyDes: string;
  siteId?: string;
};

/* What reviewers see */

/** A course that has applied, as the one who reviews it sees it. */
export const AssessSiteApply = record(
  { id: text, siteId: text },
  {
    siteName: text,
    activityName: text,
    expertScore: text,
    /** credits */
    coursenum: text,
    lastLevelName: text,
    applyLevelName: text,
    groupName: text,
    departmentName: text,
  },
);
export type AssessSiteApply = Read<typeof AssessSiteApply>;

/** `total` may exceed the entries that were sent. */
export const AssessSitePage = pageOf(AssessSiteApply);
export type AssessSitePage = Read<typeof AssessSitePage>;

export const AssessStatistics = record({}, { totalCount: number, assessCount: number, assessNotCount: number });
export type AssessStatistics = Read<typeof AssessStatistics>;

/* One course in one batch */

const AssessStage = record({ stageId: text }, { stageName: text, startTime: time });
export type AssessStage = Read<typeof AssessStage>;

export const SiteApplyBatchInfo = record(
  {},
  {
    applyLevelName: text,
    addTime: time,
    batchStatus: text,
    batchStatusName: text,
    /** of the first review */
    batchStartTime: time,
    batchEndTime: time,
    /** what the department thinks of it */
    applyStatus: text,
    assessLevelName: text,
    assessTime: text,
    effectiveStageId: text,
    stageList: list(AssessStage),
  },
);
export type SiteApplyBatchInfo = Read<typeof SiteApplyBatchInfo>;

export const isReviewOver = ({ batchStatus }: SiteApplyBatchInfo) => batchStatus === '4';

/** The stages of a batch; the one in force counts as reached, like those before it. */
export function stepsOf({ stageList = [], effectiveStageId }: SiteApplyBatchInfo) {
  const current = stageList.findIndex(({ stageId }) => stageId === effectiveStageId);
  return stageList.map((stage, index) => ({ ...stage, isReached: index <= current }));
}

/* Scores */

/** The form with which a reviewer scores a course. */
export const AssessTemplateSystem = record(
  { id: text, templateContentList: list(Criterion) },
  { systemName: text, /** the rules, as HTML */ description: text },
);
export type AssessTemplateSystem = Read<typeof AssessTemplateSystem>;

/** A course in a batch. */
export type BatchCourse = { batchId: string; siteId: string };

/** The scores as they are sent; criteria without one are left out. */
export function submissionOf(all: Criterion[], systemId: string, { batchId, siteId }: BatchCourse) {
  const detailList = all.flatMap((node) =>
    isScored(node) && node.score !== undefined
      ? { contentId: node.id, contentScore: node.score, description: node.scoreDescription || undefined }
      : [],
  );
  const score = detailList.reduce((sum, { contentScore }) => sum + contentScore, 0);
  return { batchId, siteId, detailList, score, systemId, userId: '', userType: '1' };
}
export type ScoreSubmission = ReturnType<typeof submissionOf>;
