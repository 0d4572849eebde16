import type { Role, WatchRecord } from '#/domain/records';
import { judgeRoleIsSpecial, STUDENT } from '#/domain/roles';

/** A position in a video or sound, and its length, in seconds. */
export type Position = { played: number; duration: number };

type Options = {
  /** milliseconds */
  now: () => number;
  role: () => Role;
  /**
   * Reports watched seconds and the current position. Resolves to false if that failed: the seconds are added to the
   * next report.
   */
  send: (seconds: number, position: Position) => Promise<boolean>;
  /** The previous record. If it could not be loaded, `loadPrevious` is called until it succeeds. */
  previous?: WatchRecord;
  loadPrevious: () => Promise<WatchRecord | undefined>;
  /** Leaving before this share of the length discards the time since the last report. */
  minShare?: number;
  /** Called after each report once a student has watched enough to finish a task. */
  onWatched: () => void;
};

const WATCHED_SHARE = 0.95;
/** Positions usually follow each other within this time. */
const MAX_POSITION_GAP_SECONDS = 5;

/**
 * Counts how much of a video or sound is played: a minute at double speed counts as two. Each second is reported once,
 * or again if the report failed.
 */
export function watchRecorder({ now, role, send, previous, loadPrevious, minShare = 0, onWatched }: Options) {
  /** timestamp since which it has been playing; undefined while it isn't */
  let playingSince: number | undefined;
  let rate = 1;
  let position: Position = { played: 0, duration: 0 };
  let hasEnded = false;
  let unsentSeconds = 0;
  /** the last report failed */
  let hasFailed = false;
  /** all watched seconds, including those reported before */
  let total = previous?.watched_duration ?? 0;

  /** `covered`: by how many seconds the position has moved on since the last count */
  const countSeconds = (covered = 0) => {
    if (playingSince === undefined) return;
    const seconds = ((now() - playingSince) / 1000) * rate;
    // While a computer sleeps, its clock runs on, but the video doesn't.
    unsentSeconds += seconds > covered + MAX_POSITION_GAP_SECONDS ? covered : seconds;
    playingSince = now();
  };
  const stopCounting = () => {
    countSeconds();
    playingSince = undefined;
  };

  let previousRequest: Promise<WatchRecord | undefined> | undefined;
  /** Playing from the start again must not overwrite the furthest position. */
  async function furthestPosition({ played, duration }: Position): Promise<Position | undefined> {
    if (previous) return { played, duration };
    previousRequest ??= loadPrevious().then((record) => {
      if (record) total += record.watched_duration ?? 0;
      else previousRequest = undefined;
      return record;
    });
    const record = await previousRequest;
    return record && { played: Math.max(played, record.played ?? 0), duration };
  }

  async function report() {
    const [seconds, current, wasAtEnd] = [unsentSeconds, position, hasEnded];
    if (!(seconds || hasFailed) || !current.duration || judgeRoleIsSpecial(role())) return;
    unsentSeconds = 0;
    const reached = await furthestPosition(current);
    if (!reached) {
      unsentSeconds += seconds;
      return;
    }
    total += seconds;
    const watchedSeconds = total;
    hasFailed = !(await send(seconds, reached));
    const hasReachedEnd = wasAtEnd || current.played >= current.duration * WATCHED_SHARE;
    if (
      !hasFailed &&
      role() === STUDENT &&
      hasReachedEnd &&
      watchedSeconds >= Math.floor(current.duration) * WATCHED_SHARE
    )
      onWatched();
  }

  return {
    start: () => {
      hasEnded = false;
      playingSince ??= now();
    },
    setPosition: (reached: Position) => {
      countSeconds(Math.max(0, reached.played - position.played));
      position = reached;
    },
    setRate: (newRate: number) => {
      countSeconds();
      rate = newRate;
    },
    /** For buffering: stops counting without sending a report. */
    stopCounting,
    /** To be called every half minute while playing. */
    report,
    pause: () => {
      stopCounting();
      return report();
    },
    end: () => {
      hasEnded = true;
      stopCounting();
      return report();
    },
    /** To be called when the screen closes or reloads. */
    leave: () => {
      stopCounting();
      if (position.played < position.duration * minShare) unsentSeconds = 0;
      return report();
    },
  };
}
