/*
 * Provides the form by which supervisors judge a course and some results filled in with it. A
 * result refers to the template's leaves and grades by id, and `seedSupervisions` builds these
 * references from plain numbers. The template gets its date once, when the module loads; the
 * results get theirs on each call.
 */
import { daysFromNow } from './courses';

/** What a supervisor has written about a course, known by its `siteId`. */
export type Supervision = {
  id: string;
  siteId: string;
  schoolId: string;
  supervisorSystemId: string;
  supervisorUserId: string;
  supervisorUserName: string;
  addtime: string;
  comprehensiveScore?: string;
  supervisorAdvice?: string;
  supervisorResultDetailList: { supervisorTemplateContentId: string; result: string }[];
  supervisorResultAttachmentList: {
    id: string;
    supervisorResultId: string;
    attachmentUrl: string;
    addTime: string;
    sort: number;
  }[];
};

/**
 * The ids count from 1, best grade first: `grade-1` to `grade-4`.
 */
const grades = ['优秀', '良好', '合格', '需改进'].map((content, index) => ({ id: `grade-${index + 1}`, content }));
/**
 * A leaf has an empty `childList` here, not null as in the student evaluations.
 */
const leaf = (id: string, content: string) => ({ id, content, childList: [] });

/** By what the demo school has its courses supervised. */
export const supervisorTemplate = {
  id: 'supervision-1',
  schoolId: '1',
  addtime: daysFromNow(-200),
  templateContentList: [
    {
      id: 'content',
      content: '教学内容',
      childList: [leaf('aims', '教学目标明确，符合课程标准'), leaf('focus', '重点突出，难点讲解透彻')],
    },
    {
      id: 'method',
      content: '教学方法',
      childList: [leaf('inspire', '善于启发，师生互动充分'), leaf('board', '板书与课件清晰，运用得当')],
    },
  ],
  templateIndicatorGradeContentList: grades,
};

/**
 * `grades` holds one number from 1 to 4 for each leaf, in the order aims, focus, inspire, board. A
 * shorter list would yield results that name no grade.
 */
type Seed = { site: string; user: [id: string, name: string]; days: number; advice: string; grades: number[] };
const seeds: Seed[] = [
  {
    site: 'site-math',
    user: ['9006', '周督导'],
    days: -12,
    advice: '课堂节奏紧凑，例题选得好。建议在讲完中值定理的几何意义后留两分钟让学生自己画图，再进入证明。',
    grades: [1, 1, 2, 1],
  },
  {
    site: 'site-math',
    user: ['9003', '钱主任'],
    days: -3,
    advice: '后排学生看不清板书，字可以再大一些。',
    grades: [1, 2, 2, 3],
  },
  { site: 'site-open-5', user: ['9006', '周督导'], days: -6, advice: '', grades: [2, 2, 1, 2] },
];

/**
 * For the second seed, [1, 2, 2, 3] becomes `grade-1` for aims, `grade-2` for focus and inspire,
 * and `grade-3` for board. The overall score is the same for all and isn't derived from these.
 */
export const seedSupervisions = (): Supervision[] =>
  seeds.map(({ site, user: [supervisorUserId, supervisorUserName], days, advice, grades: given }, index) => ({
    id: `feedback-${index + 1}`,
    siteId: site,
    schoolId: '1',
    supervisorSystemId: supervisorTemplate.id,
    supervisorUserId,
    supervisorUserName,
    addtime: daysFromNow(days),
    comprehensiveScore: '良好',
    supervisorAdvice: advice,
    supervisorResultDetailList: ['aims', 'focus', 'inspire', 'board'].map((supervisorTemplateContentId, place) => ({
      supervisorTemplateContentId,
      result: `grade-${given[place]}`,
    })),
    supervisorResultAttachmentList: [],
  }));
