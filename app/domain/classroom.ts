import { colors } from '#/assets/theme';
import type { Courseware, LiveClass } from './records';
import { NodeType } from './tree';

const PLAYING = 1;
const PLAYED = 2;
/**
 * Question sets and discussions are what students work on, even when they don't follow the teacher's screen; they look at
 * everything else.
 */
export const isWork = ({ courseware_type }: Partial<Courseware> = {}) =>
  courseware_type === NodeType.questions || courseware_type === NodeType.discussion;

/** The store holds an empty record while no class is open. */
export const isLiveClass = (open: Partial<LiveClass>): open is LiveClass => Boolean(open.id && open.group_id);

/** What the class shows now, if anything. */
export const playingCourseware = ({ played_courseware }: Partial<LiveClass>) =>
  played_courseware?.find(({ courseware_status }) => courseware_status === PLAYING);

/**
 * What somebody who enters the class gets to see: nothing while the teacher's screen is not shared. Whoever teaches it
 * always goes on with what plays.
 */
export function coursewareOnEntry(open: LiveClass, teaches = false): Partial<Courseware> {
  const playing = playingCourseware(open);
  const shown = teaches || open.is_sync_resource || isWork(playing);
  return (shown && playing) || {};
}

/** Whether the class shows something else than it did, or shows it to others. */
export const showsOther = (before: Partial<LiveClass>, now: Partial<LiveClass>) =>
  before.id !== now.id ||
  Boolean(before.is_sync_resource) !== Boolean(now.is_sync_resource) ||
  playingCourseware(before)?.node_id !== playingCourseware(now)?.node_id;

/** The class after its teacher began to play something; whatever played before has been played. */
export function withPlaying<Class extends Partial<LiveClass>>(open: Class, courseware: Courseware): Class {
  const played = open.played_courseware ?? [];
  const isIt = ({ node_id }: Courseware) => node_id === courseware.node_id;
  const all = played.some(isIt) ? played : [...played, { sort_position: played.length, ...courseware }];
  return {
    ...open,
    played_courseware: all.map((entry) => ({ ...entry, courseware_status: isIt(entry) ? PLAYING : PLAYED })),
  };
}

/** How somebody's attendance shows. */
const attendance: Record<number, { text: string; color: string }> = {
  1: { text: '签到', color: colors.GREEN },
  2: { text: '旷课', color: colors.RED },
  3: { text: '迟到', color: colors.YELLOW },
  4: { text: '早退', color: colors.YELLOW },
  5: { text: '事假', color: colors.GRAY },
  6: { text: '病假', color: colors.GRAY },
  7: { text: '公假', color: colors.GRAY },
};
export const getCheckInStatus = (status: number) => attendance[status] ?? { text: '其他', color: colors.GRAY };
