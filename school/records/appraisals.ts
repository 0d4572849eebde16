import { daysFromNow } from './courses';

/** Members of a course judge each other's work. */
export type Appraisal = {
  id: string;
  group_id: string;
  name: string;
  /** 1 active, 2 revoked */
  status: number;
  start_time: string;
  end_time: string;
  total_score: number;
  /** 1 everybody, 2 single members, 3 groups, 4 classes */
  player_type: number;
  judge_type: number;
  /** 1 mean, 2 mean without the highest and the lowest score */
  score_type: number;
  /** 2 students may see the results */
  is_judge_result_visiable: number;
  players: string[];
  judges: string[];
  scores: { judge: string; player_id: string; score: number }[];
};

type Seed = Partial<Appraisal> & { name: string; from: number; to: number };
const students = ['1004', '1005'];
const seeds: Record<string, Seed> = {
  homework: { name: '第一次作业互评', from: -2, to: 5 },
  project: { name: '课程项目互评', from: 3, to: 10, total_score: 50, score_type: 2 },
  ended: {
    id: 'ended',
    name: '小组互评',
    from: -20,
    to: -6,
    is_judge_result_visiable: 2,
    judges: [...students, '1002'],
    scores: [
      { judge: '1004', player_id: '1005', score: 92 },
      { judge: '1005', player_id: '1004', score: 88 },
      { judge: '1002', player_id: '1004', score: 85 },
      { judge: '1002', player_id: '1005', score: 90 },
    ],
  },
  report: { name: '期中报告互评', from: -15, to: -3 },
  draft: { name: '读书笔记互评', from: -12, to: 2, status: 2 },
};

export const seedAppraisals = (): Appraisal[] =>
  Object.entries(seeds).map(([id, { from, to, ...appraisal }]) => ({
    id: `appraise-${id}`,
    group_id: 'math',
    status: 1,
    start_time: daysFromNow(from),
    end_time: daysFromNow(to),
    total_score: 100,
    player_type: 2,
    judge_type: 2,
    score_type: 1,
    is_judge_result_visiable: 1,
    players: students,
    judges: students,
    scores: [],
    ...appraisal,
  }));
