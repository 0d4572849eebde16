import { daysFromNow } from './courses';

/** The stages of every batch. Reviewers score courses during the third. */
const STAGES = ['课程申报', '院系审核', '专家初评', '结果公示'];

/** A batch whose stages begin so many days from now. */
export type AssessBatch = { id: string; batchName: string; batchCode: string; starts: number[] };

/** Where a batch stands now; `state` counts from 1. */
export function stagesOf({ id, starts }: AssessBatch) {
  const stageList = STAGES.map((stageName, index) => ({
    stageId: `${id}-${index + 1}`,
    stageName,
    // at midnight, so that it stays the same all day
    startTime: `${daysFromNow(starts[index] ?? 0).slice(0, 10)} 00:00:00`,
  }));
  return { stageList, state: starts.filter((day) => day <= 0).length, stageName: (at: number) => STAGES[at - 1] };
}

/** An activity in which the school assesses its courses, with its batches and the levels that a course can reach. */
export const assessActivities = [
  {
    id: 'assess-gold',
    schoolId: '1',
    activityName: '校级金课',
    batches: [
      { id: 'gold-1', batchName: '第一批', batchCode: 'JK01', starts: [-90, -70, -60, -30] },
      { id: 'gold-2', batchName: '第二批', batchCode: 'JK02', starts: [-40, -20, -10, 20] },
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
    batches: [{ id: 'online-1', batchName: '春季批', batchCode: 'XS01', starts: [-20, -10, -3, 30] }],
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
  /** the result */
  assessLevelName?: string;
};

const applied = (course: string, batchId: string, applyLevelId: string, day: number): AssessedCourse => ({
  siteId: `site-${course}`,
  activityId: batchId.startsWith('gold') ? 'assess-gold' : 'assess-online',
  batchId,
  applyLevelId,
  lastLevelId: '',
  applyDes: '',
  addTime: daysFromNow(day),
});

export const seedAssessments = (): AssessedCourse[] => [
  { ...applied('math', 'gold-1', 'gold-b', -80), assessLevelName: '优质课程' },
  { ...applied('math', 'gold-2', 'gold-a', -35), lastLevelId: 'gold-1' },
  applied('english', 'gold-2', 'gold-b', -34),
  applied('algebra', 'gold-2', 'gold-b', -33),
  applied('art', 'online-1', 'online-a', -15),
];

/** What one reviewer thinks of a course in a batch. */
export type Review = {
  siteId: string;
  batchId: string;
  userId: string;
  score: number;
  detailList: { contentId: string; contentScore: number; description?: string }[];
};

export const seedReviews = (): Review[] => [
  {
    siteId: 'site-math',
    batchId: 'gold-1',
    userId: '9007',
    score: 88,
    detailList: [],
  },
  {
    siteId: 'site-english',
    batchId: 'gold-2',
    userId: '9007',
    score: 17,
    detailList: [
      { contentId: 'a2', contentScore: 8, description: '目标写得清楚' },
      { contentId: 'a3', contentScore: 9 },
    ],
  },
];

export type AssessItem = {
  id: string;
  fatherId: string;
  content: string;
  contentValue: number;
  childList: AssessItem[] | null;
};
const leaf = (id: string, fatherId: string, content: string, contentValue: number): AssessItem => ({
  id,
  fatherId,
  content,
  contentValue,
  childList: null,
});

/** What courses are scored by, in every activity. */
export const assessTemplate = {
  id: 'assess-system-1',
  systemName: '金课评审指标',
  description: `<h3>评分细则</h3>
<p>每项按<b>整数</b>打分，不超过该项满分。</p>
<ul><li>教学设计：看目标、内容与学情是否一致</li><li>教学实施：看课堂互动与课后反馈</li></ul>`,
  templateContentList: [
    {
      id: 'a0',
      fatherId: '0',
      content: '课程质量',
      contentValue: 50,
      childList: [
        {
          id: 'a1',
          fatherId: 'a0',
          content: '教学设计',
          contentValue: 20,
          childList: [leaf('a2', 'a1', '教学目标明确', 10), leaf('a3', 'a1', '内容体现前沿', 10)],
        },
        {
          id: 'a4',
          fatherId: 'a0',
          content: '教学实施',
          contentValue: 30,
          childList: [leaf('a5', 'a4', '师生互动充分', 20), leaf('a6', 'a4', '评价方式多样', 10)],
        },
      ],
    },
  ] as AssessItem[],
};
