import { daysFromNow } from './courses';

/** An activity in which the school assesses its courses, with its batches and the levels that a course can reach. */
export const assessActivities = [
  {
    id: 'assess-gold',
    schoolId: '1',
    activityName: '校级金课',
    batches: [
      { id: 'gold-1', batchName: '第一批' },
      { id: 'gold-2', batchName: '第二批' },
    ],
    levels: [
      { id: 'gold-a', levelName: '一流课程' },
      { id: 'gold-b', levelName: '优质课程' },
    ],
  },
  {
    id: 'assess-online',
    schoolId: '1',
    activityName: '线上课程',
    batches: [{ id: 'online-1', batchName: '春季批' }],
    levels: [{ id: 'online-a', levelName: '示范课程' }],
  },
];

/** A course that takes part in a batch. */
export type AssessedCourse = {
  siteId: string;
  activityId: string;
  batchId: string;
  applyLevelId: string;
  lastLevelId: string;
  applyDes: string;
  addTime: string;
  /** what came of it */
  assessLevelName?: string;
};

export const seedAssessments = (): AssessedCourse[] => [
  {
    siteId: 'site-math',
    activityId: 'assess-gold',
    batchId: 'gold-1',
    applyLevelId: 'gold-b',
    lastLevelId: '',
    applyDes: '',
    addTime: daysFromNow(-60),
    assessLevelName: '优质课程',
  },
];
