import { colors } from '#/assets/theme';
import type { Courseware, LiveClass } from './records';
import { NodeType } from './tree';

const PLAYING = 1;
const PLAYED = 2;

/** `is_in_course`: where the user is who asks for the running class. */
export const INSIDE = 1;
export const OUTSIDE = 2;

/**
 * Students work on question sets and discussions themselves, so they see them even when the teacher's screen isn't
 * shared.
 */
export const isStudentActivity = ({ courseware_type }: Partial<Courseware> = {}) =>
  courseware_type === NodeType.questions || courseware_type === NodeType.discussion;

/** The store holds an empty record while no class is open. */
export const isLiveClass = (open: Partial<LiveClass>): open is LiveClass => Boolean(open.id && open.group_id);

/** What the class shows now, if anything. */
export const playingCourseware = ({ played_courseware }: Partial<LiveClass>) =>
  played_courseware?.find(({ courseware_status }) => courseware_status === PLAYING);

/**
 * The courseware that a user sees on entering: nothing while the teacher's screen isn't shared, unless students work on
 * it. The class's own teacher always resumes what is playing.
 */
export function coursewareOnEntry(open: LiveClass, isTeacher = false): Partial<Courseware> {
  const playing = playingCourseware(open);
  const shown = isTeacher || open.is_sync_resource || isStudentActivity(playing);
  return (shown && playing) || {};
}

/** Whether another courseware is playing now, or sharing was switched on or off. */
export const hasCoursewareChanged = (before: Partial<LiveClass>, now: Partial<LiveClass>) =>
  before.id !== now.id ||
  Boolean(before.is_sync_resource) !== Boolean(now.is_sync_resource) ||
  playingCourseware(before)?.node_id !== playingCourseware(now)?.node_id;

/** Marks one courseware as playing and all others as played. */
export function withPlaying<Class extends Partial<LiveClass>>(open: Class, courseware: Courseware): Class {
  const played = open.played_courseware ?? [];
  const isSame = ({ node_id }: Courseware) => node_id === courseware.node_id;
  const all = played.some(isSame) ? played : [...played, { sort_position: played.length, ...courseware }];
  return {
    ...open,
    played_courseware: all.map((entry) => ({ ...entry, courseware_status: isSame(entry) ? PLAYING : PLAYED })),
  };
}

/** How each attendance status is shown. */
const attendanceStyles: Record<number, { text: string; color: string }> = {
  1: { text: '签到', color: colors.GREEN },
  2: { text: '旷课', color: colors.RED },
  3: { text: '迟到', color: colors.YELLOW },
  4: { text: '早退', color: colors.YELLOW },
  5: { text: '事假', color: colors.GRAY },
  6: { text: '病假', color: colors.GRAY },
  7: { text: '公假', color: colors.GRAY },
};
export const getCheckInStatus = (status: number) => attendanceStyles[status] ?? { text: '其他', color: colors.GRAY };
