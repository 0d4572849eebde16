import type { WatchRecord } from '#/domain/records';
import type { Answer } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { session } from '#/session/session';
import { enqueue } from './queue';

type Report = Parameters<typeof HomeApi.uploadVideoDuration>[0];

/** By film or sound: what the signed-in user has watched and the school has not taken yet. */
function unsentReports() {
  session.watched ??= new Map<string, Report>();
  return session.watched as Map<string, Report>;
}

/**
 * Reports what was watched since the last report, and the place. A report waits for the one before it, or that could undo
 * it, and takes along what the school has not taken so far.
 */
export function reportWatched(report: Report): Promise<Answer> {
  const { media_id } = report;
  const unsent = unsentReports();
  const earlier = unsent.get(media_id)?.watched_duration ?? 0;
  unsent.set(media_id, { ...report, watched_duration: earlier + report.watched_duration });
  return enqueue(`watched ${media_id}`, async () => {
    // Somebody else may use the app by now.
    if (unsent !== session.watched) return;
    const sent = unsent.get(media_id);
    // The report before has taken this one along.
    if (!sent) return { success: true, data: undefined };
    const answer = await HomeApi.uploadVideoDuration(sent);
    const newest = unsent.get(media_id);
    if (answer?.success && newest === sent) unsent.delete(media_id);
    else if (answer?.success && newest)
      unsent.set(media_id, { ...newest, watched_duration: newest.watched_duration - sent.watched_duration });
    return answer;
  });
}

/** A record as it will be once the school has all reports. They may arrive while it is being asked for. */
export async function withUnsent(media_id: string, asked: Promise<WatchRecord | undefined>) {
  const before = unsentReports().get(media_id);
  const record = await asked;
  const late = unsentReports().get(media_id);
  const newest = late ?? before;
  if (!newest) return record;
  const watched_duration = (record?.watched_duration ?? 0) + (late?.watched_duration ?? 0);
  return { ...record, played: newest.played, watched_duration };
}
