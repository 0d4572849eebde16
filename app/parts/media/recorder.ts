import type { Role, WatchRecord } from '#/domain/records';
import { judgeRoleIsSpecial, STUDENT } from '#/domain/roles';

/** A place in a film or sound, in seconds. */
export type Place = { played: number; duration: number };

type Options = {
  /** milliseconds */
  now: () => number;
  role: () => Role;
  /**
   * Reports seconds that were watched, and where the user is now; false when the school did not take them. They go along
   * with the next report.
   */
  send: (seconds: number, place: Place) => Promise<boolean>;
  /** How far the user had come before. Where that could not be had, `askBefore` asks until it is known. */
  before?: WatchRecord;
  askBefore: () => Promise<WatchRecord | undefined>;
  /** Who leaves before this share of the length has not watched since the last report. */
  least?: number;
  /** A student has watched enough for a task; told again with each report. */
  onWatched: () => void;
};

const ENOUGH = 0.95;

/**
 * Counts how long a film or sound is really played: a minute at double speed is two. Each second is reported once; those
 * that the school did not take go along with the next report.
 */
export function watchRecorder({ now, role, send, before, askBefore, least = 0, onWatched }: Options) {
  /** since when it has been playing, if it does */
  let since: number | undefined;
  let rate = 1;
  let place: Place = { played: 0, duration: 0 };
  let isAtEnd = false;
  let unsent = 0;
  /** the school did not take the last report */
  let isLate = false;
  /** with all that was reported */
  let total = before?.watched_duration ?? 0;

  const count = () => {
    if (since === undefined) return;
    unsent += ((now() - since) / 1000) * rate;
    since = now();
  };
  const hold = () => {
    count();
    since = undefined;
  };

  let missed: Promise<WatchRecord | undefined> | undefined;
  /** Playing from the start again must not take away the place that the user had reached. */
  async function furthest({ played, duration }: Place): Promise<Place | undefined> {
    if (before) return { played, duration };
    missed ??= askBefore().then((found) => {
      if (found) total += found.watched_duration ?? 0;
      else missed = undefined;
      return found;
    });
    const found = await missed;
    return found && { played: Math.max(played, found.played ?? 0), duration };
  }

  async function report() {
    count();
    const [seconds, at, ended] = [unsent, place, isAtEnd];
    if (!(seconds || isLate) || !at.duration || judgeRoleIsSpecial(role())) return;
    unsent = 0;
    const reached = await furthest(at);
    if (!reached) {
      unsent += seconds;
      return;
    }
    total += seconds;
    const watched = total;
    isLate = !(await send(seconds, reached));
    const isThrough = ended || at.played >= at.duration * ENOUGH;
    if (!isLate && role() === STUDENT && isThrough && watched >= Math.floor(at.duration) * ENOUGH) onWatched();
  }

  return {
    start: () => {
      isAtEnd = false;
      since ??= now();
    },
    at: (reached: Place) => {
      place = reached;
    },
    turn: (to: number) => {
      count();
      rate = to;
    },
    /** It waits for data: that is no break, but nothing is watched either. */
    hold,
    /** Due every half minute while it plays. */
    report,
    pause: () => {
      hold();
      return report();
    },
    end: () => {
      isAtEnd = true;
      hold();
      return report();
    },
    /** The screen closes, or loads anew. */
    leave: () => {
      if (place.played < place.duration * least) since = undefined;
      hold();
      return report();
    },
  };
}
