import { daysFromNow } from './courses';

/** One minute that somebody spent on a resource. */
export type StudiedMinute = { user_id: string; group_id: string; resource_id: string; role: number; at: string };

/** How far somebody has watched a video or heard a recording, in seconds. */
export type Watched = { user_id: string; media_id: string; duration: number; played: number; watched_duration: number };

const minutes = (count: number, user_id: string, resource_id: string): StudiedMinute[] =>
  Array.from({ length: count }, () => ({ user_id, group_id: 'math', resource_id, role: 1, at: daysFromNow(-1) }));

export const seedLearning = () => ({
  studied: [
    ...minutes(75, '1004', 'math-film'),
    ...minutes(12, '1004', 'math-plan'),
    ...minutes(30, '1005', 'math-film'),
  ],
  watched: [] as Watched[],
});
