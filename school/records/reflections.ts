/*
 * Supplies the teaching reflections that the mathematics course starts with, dated back from the
 * moment of the call.
 */
import { daysFromNow } from './courses';

/** What a teacher has written about their own teaching. */
export type Reflection = {
  id: string;
  group_id: string;
  creator: string;
  title: string;
  /** rich text */
  content: string;
  created_at: string;
  updated_at: string;
};

/**
 * Each line becomes a paragraph of its own, and the whole is stored as a JSON string, not as an
 * object.
 */
const rich = (...lines: string[]) =>
  JSON.stringify({ blocks: lines.map((text) => ({ type: 'paragraph', text })), entityMap: {} });

/**
 * `created_at` and `updated_at` get the same offset, so a seeded reflection counts as never
 * edited.
 */
const reflection = (id: string, creator: string, days: number, title: string, ...lines: string[]): Reflection => ({
  id: `reflection-${id}`,
  group_id: 'math',
  creator,
  title,
  content: rich(...lines),
  created_at: daysFromNow(days),
  updated_at: daysFromNow(days),
});

export const seedReflections = () => [
  reflection('limits', '1001', -20, '极限概念的引入', '先看图像，再给定义，学生更容易接受。', '下次多留五分钟提问。'),
  reflection('exam', '1001', -6, '期中测验之后', '第三题错得最多：求导时漏了内层函数。'),
  reflection('help', '1002', -4, '答疑记录', '大家问得最多的是作业第二题。'),
];
