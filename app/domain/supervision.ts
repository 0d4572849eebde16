import { formatDate, formatNow } from './dates';
import { sortedBy } from './order';
import { flag, list, listOrEmpty, number, type Read, type Reader, record, text, time, withDefault } from './read';

/** A course in a supervisor's list. */
export const SupervisedCourse = record(
  { siteId: text },
  {
    siteName: text,
    termName: text,
    domainName: text,
    departmentName: text,
    teacherName: text,
    coverImg: text,
  },
);
export type SupervisedCourse = Read<typeof SupervisedCourse>;

/** How far a course has been built, and how much happens in it. */
export const SiteGeneralData = record(
  {},
  {
    isSetOutline: flag,
    isSetTeachingPlan: flag,
    isSetTeacherIntro: flag,
    isSetCheckWay: flag,
    homeworkTotal: number,
    /** how often somebody submitted or marked one, like the next */
    homeworkSubmitTotal: number,
    homeworkMarkTotal: number,
    examTotal: number,
    examSubmitTotal: number,
    examMarkTotal: number,
    forumThemeCount: number,
    forumPostCount: number,
    forumReplayCount: number,
    forumLikeCount: number,
    /** in hours, like the next */
    learningDurationTotal: number,
    learningDurationAverageCount: number,
    learningDurationWebTotal: number,
    learningDurationMobileTotal: number,
  },
);
export type SiteGeneralData = Read<typeof SiteGeneralData>;

export const SiteResourceCount = record({ resourceTypeName: text, resourceCount: withDefault(number, 0) }, {});
export type SiteResourceCount = Read<typeof SiteResourceCount>;

const OTHERS = '其他资源';
const AMONG_OTHERS = ['幻灯片资源', '白板资源'];
const sum = (counts: SiteResourceCount[]) => counts.reduce((total, { resourceCount }) => total + resourceCount, 0);

/** The resources of a course by category. Slides and whiteboards count among the others, where there are any. */
export function foldResources(counts: SiteResourceCount[]) {
  const isFolded = ({ resourceTypeName }: SiteResourceCount) => AMONG_OTHERS.includes(resourceTypeName);
  const folded = sum(counts.filter(isFolded));
  const shown = counts.filter((count) => !isFolded(count));
  const others = shown.find(({ resourceTypeName }) => resourceTypeName === OTHERS);
  return {
    total: sum(counts),
    categories: shown
      .map((count) => (count === others ? { ...count, resourceCount: count.resourceCount + folded } : count))
      .filter(({ resourceCount }) => resourceCount > 0),
  };
}

/* Feedback on a course */

/** A criterion. Only the leaves are graded; the others are headings. */
export type Indicator = { id: string; content?: string; childList: Indicator[] };
export const Indicator: Reader<Indicator> = record(
  { id: text, childList: listOrEmpty((child) => Indicator(child)) },
  { content: text },
);

export const IndicatorGrade = record({ id: text, content: withDefault(text, '') }, {});
export type IndicatorGrade = Read<typeof IndicatorGrade>;

/** The form with which a school's courses are supervised. A school without one may send an empty object. */
export const SupervisorTemplate = record(
  {
    templateContentList: listOrEmpty(Indicator),
    /** for each criterion, and for the course as a whole */
    templateIndicatorGradeContentList: listOrEmpty(IndicatorGrade),
  },
  { id: text, schoolId: text },
);
export type SupervisorTemplate = Read<typeof SupervisorTemplate>;

/** What a supervisor gave for a criterion: the id of a grade, or an empty text. */
const Detail = record({ supervisorTemplateContentId: text, result: withDefault(text, '') }, {});
type Detail = Read<typeof Detail>;

const Attachment = record(
  { attachmentUrl: text },
  { id: text, supervisorResultId: text, addTime: time, sort: number, url: text },
);
type Attachment = Read<typeof Attachment>;

/** One supervisor's feedback on a course. */
export const SupervisorResult = record(
  { id: text },
  {
    supervisorSystemId: text,
    siteId: text,
    supervisorUserId: text,
    supervisorUserName: text,
    schoolId: text,
    addtime: time,
    /** the text of a grade, not its id */
    comprehensiveScore: text,
    supervisorAdvice: text,
    supervisorResultDetailList: list(Detail),
    supervisorResultAttachmentList: list(Attachment),
  },
);
export type SupervisorResult = Read<typeof SupervisorResult>;

export const feedbackTitle = ({ supervisorUserName = '', addtime }: SupervisorResult, space = '') =>
  [`${supervisorUserName}`, '老师', formatDate(addtime, 'YYYY-MM-DD HH:mm:ss'), '督导意见'].join(space);

/** A picture with the address at which it shows. A new one has no id yet. */
export type Picture = Attachment & { url: string };

/** The state of the feedback form. */
export type FeedbackForm = {
  details: Detail[];
  comprehensiveScore?: string;
  supervisorAdvice?: string;
  pictures: Picture[];
};

const leavesOf = (indicators: Indicator[]): Indicator[] =>
  indicators.flatMap((one) => (one.childList.length ? leavesOf(one.childList) : one));

/** Opens the form for a new or existing feedback. Grades for criteria that have been removed since are kept. */
export function openForm(
  template: SupervisorTemplate,
  feedback: SupervisorResult | undefined,
  addressOf: (attachment: string) => string,
): FeedbackForm {
  const { supervisorResultDetailList: given = [], supervisorResultAttachmentList: attachments = [] } = feedback ?? {};
  const missing = leavesOf(template.templateContentList).filter(
    ({ id }) => !given.some(({ supervisorTemplateContentId }) => supervisorTemplateContentId === id),
  );
  return {
    details: [...given, ...missing.map(({ id }) => ({ supervisorTemplateContentId: id, result: '' }))],
    comprehensiveScore: feedback?.comprehensiveScore,
    supervisorAdvice: feedback?.supervisorAdvice,
    pictures: sortedBy(attachments, 'sort', 'asc').map((one) => ({ url: addressOf(one.attachmentUrl), ...one })),
  };
}

export const gradeOf = ({ details }: FeedbackForm, indicator: string) =>
  details.find(({ supervisorTemplateContentId }) => supervisorTemplateContentId === indicator)?.result;

export const withGrade = (form: FeedbackForm, indicator: string, result: string): FeedbackForm => ({
  ...form,
  details: form.details.map((detail) =>
    detail.supervisorTemplateContentId === indicator ? { ...detail, result } : detail,
  ),
});

export const isComplete = ({ details }: FeedbackForm) => details.every(({ result }) => result !== '');

type FeedbackContext = {
  siteId?: string;
  supervisorUserId?: string;
  template: SupervisorTemplate;
  feedback?: SupervisorResult;
};

/** The request for a feedback; with an `id` it replaces the stored one. */
export const feedbackBody = (form: FeedbackForm, { siteId, supervisorUserId, template, feedback }: FeedbackContext) => {
  const images = form.pictures.map(({ id = '', supervisorResultId = '', sort = '', ...picture }, index) => ({
    ...picture,
    id,
    supervisorResultId,
    uid: sort,
    status: 'done',
    sort: index + 1,
  }));
  return {
    id: feedback?.id,
    supervisorSystemId: feedback?.supervisorSystemId ?? template.id,
    siteId,
    supervisorUserId,
    schoolId: feedback?.schoolId ?? template.schoolId,
    comprehensiveScore: form.comprehensiveScore,
    supervisorAdvice: form.supervisorAdvice,
    images,
    supervisorResultDetailList: form.details.map(({ result, supervisorTemplateContentId }) => ({
      result,
      supervisorTemplateContentId,
    })),
    supervisorResultAttachmentList: images.map(
      ({ id, supervisorResultId, addTime = formatNow(), attachmentUrl, sort }) => ({
        id,
        supervisorResultId,
        addTime,
        attachmentUrl,
        sort,
      }),
    ),
  };
};
export type FeedbackBody = ReturnType<typeof feedbackBody>;
