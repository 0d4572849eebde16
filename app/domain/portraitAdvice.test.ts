/*
 * Checks the stars and advice for students and the tags for teachers. Student cases pass through
 * the StudentGrade reader before tranStudyInfo, so reading, choice of categories and wording are
 * tested together. Teachers' figures go straight to tranTeachInfo.
 */
import { StudentGrade, TeachingFigures, tranStudyInfo, tranTeachInfo } from './portraitAdvice';

/**
 * In the order of item types 1 to 4: gradeOf stores the score of item n under the nth key, so it
 * takes at most four items.
 */
const keys = ['study_grade', 'homework_grade', 'practice_grade', 'exam_grade'];
/** Items A, B, C … with their full marks and what the student has. */
const gradeOf = (...items: [full: number, score: number][]) =>
  StudentGrade({
    scoring_item: items.map(([score], index) => ({ scoring_item_type: index + 1, score, title: 'ABCD'[index] })),
    grade_detail: Object.fromEntries(items.map(([, score], index) => [keys[index], { score }])),
  }) ?? fail();
const fail = (): never => {
  throw new Error('not read');
};

test.each([
  [0.9, 0.9, 5],
  [0.9, 0.89, 4],
  [0.8, 0.8, 4],
  [0.8, 0.79, 3],
  [0.6, 0.6, 3],
  [0.4, 0.4, 2],
  [0.4, 0.39, 1],
])('shares of %d and %d give %i stars', (most, least, star) => {
  expect(tranStudyInfo(gradeOf([99, 99 * most], [1, least])).star).toBe(star);
});

// Titles go by falling share, then by fewer missed points: 1 of 10 and 2 of 20 tie at 0.1, but A
// misses 9 and B 18. Of four items, the last two are named worst first.
test.each<[[number, number][], string]>([
  [[[10, 9.5]], '，掌声送给优秀的你，你的A都完成得很好，继续保持哟~'],
  [[[10, 8.5]], '，Good！你的A都完成得挺好的,继续保持哟~'],
  [[[10, 7]], '，你的A还有提升空间，继续加油'],
  [[[10, 5]], '，你的A指标的提升空间最大，及时调整学习状态，相信你一定可以的！'],
  [
    [
      [10, 9],
      [10, 10],
    ],
    '，掌声送给优秀的你，你的B,A都完成得很好，继续保持哟~',
  ],
  [
    [
      [10, 9],
      [10, 5],
    ],
    '，只要肯用心，山海皆可平，你的A都完成得不错，B还有提升空间，继续加油！',
  ],
  [
    [
      [10, 1],
      [20, 2],
    ],
    '，要加油了哟，你的A,B指标的提升空间最大。老师知道你能力是可以的，只要端正学习态度......',
  ],
  [
    [
      [40, 36],
      [30, 15],
      [30, 30],
    ],
    '，Good！你的C,A都完成得挺好的，B还有提升空间，继续加油！',
  ],
  [
    [
      [10, 7],
      [10, 6],
      [10, 5],
    ],
    '，只要肯用心，山海皆可平，你的A都完成得不错，B,C还有提升空间，继续加油！',
  ],
  [
    [
      [10, 10],
      [10, 9],
      [10, 8],
      [10, 5],
    ],
    '，Good！你的A,B都完成得挺好的，D,C还有提升空间，继续加油！',
  ],
])('a student with %j is told what is good, and what is weak', (items, advice) => {
  expect(tranStudyInfo(gradeOf(...items), '小王').desc).toBe(`小王${advice}`);
});

test('categories without anything to score do not count', () => {
  const grade = StudentGrade({
    scoring_item: [
      { scoring_item_type: 11, score: 10, title: '表现' },
      { scoring_item_type: 13, score: 10, title: '互评' },
      // Categories without tasks, check-ins or scores, and unknown ones.
      ...[1, 2, 7, 8, 9, 12].map((scoring_item_type) => ({ scoring_item_type, score: 10, title: '无' })),
      { scoring_item_type: 3, score: 0, title: '无' },
    ],
    grade_detail: {
      should_register_number: 0,
      task_assign_number: 0,
      public_resource_number: 0,
      study_grade: { score: 1, total_paper_number: 0 },
      homework_grade: {},
      practice_grade: { score: 1 },
      register_grade: { score: 1 },
      study_length_grade: { score: 1 },
      self_other_grade: { score: 1 },
      evaluation_grade: { score: 10, be_evaluate_score_number: 2 },
      evaluation_activity_grade: { score: 9 },
    },
  });
  const { desc } = tranStudyInfo(grade ?? fail());
  // Types 11 and 13 remain, under their fixed titles. Type 13 counts although its number of
  // evaluations is missing, since only an explicit 0 excludes it.
  expect(desc).toContain('你的课堂表现,评价活动都');
  // The share is 0 / 0 here, and NaN is below no limit, hence 5 stars; the empty text shows that
  // nothing counted.
  expect(tranStudyInfo({ scoring_item: [], grade_detail: {} })).toEqual({ star: 5, desc: '' });
});

test('a response without figures is unreadable, not zero', () => {
  expect(TeachingFigures({ success: true, data: null })).toBeUndefined();
  expect(TeachingFigures({ success: true, task_count: 0 })).toMatchObject({ task_count: 0 });
});

const [built, given, active] = ['【资源建设度】', '【任务发布】', '【互动度】'];
// Targets after the first missed one are not mentioned, so 9 tasks earn no praise while resources
// are lacking. Minutes are rounded to hours: 269 gives 4, 270 gives 5 and reaches the target.
test.each([
  [{ task_count: 9 }, 3, [], [built]],
  [{ resource_count: 10, task_count: 4 }, 3, [built], [given]],
  [{ resource_count: 10, task_count: 5 }, 3, [built, given], [active]],
  [
    { resource_count: 10, task_count: 5, interaction_count: 5, learn_length_duration: 269 },
    2,
    [built, given, active],
    ['李雷助教的【备授课时长】'],
  ],
  [
    { resource_count: 10, task_count: 5, interaction_count: 5, learn_length_duration: 270 },
    3,
    [built, given, active, '和李雷老师的【备授课时长】'],
    [],
  ],
])('a teacher with %j gets told the first missed target', (figures, role, goodTag, badTag) => {
  expect(tranTeachInfo(figures, { nickname: '李雷', role })).toEqual({ goodTag, badTag });
});
