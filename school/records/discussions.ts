import { instant } from './tasks';

/** What somebody has said in a discussion. */
export type Post = {
  id: string;
  node_id: string;
  /** the post that it answers */
  to?: string;
  user_id: string;
  /** the group or class in which a student had the discussion's task */
  group?: string;
  created_at: string;
  words: string;
  isAnonymous?: boolean;
};

export const seedPosts = (): Post[] => [
  {
    id: 'post-1',
    node_id: 'math-debate',
    user_id: '1004',
    created_at: instant(-2),
    words: '它不是数，而是一种趋势。',
  },
];
