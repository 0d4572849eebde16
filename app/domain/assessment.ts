import { type Read, record, text, time } from './read';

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
