import type { WatchRecord } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { retryAfter } from '#/net/connectivity';
import { enqueue } from '#/net/queue';
import { inBackground } from '#/net/request';
import type { ApiResponse } from '#/net/response';
import { session } from '#/session/session';

type Report = Parameters<typeof HomeApi.uploadVideoDuration>[0];

/** What the signed-in user has watched and the server has not accepted yet, by `media_id`. */
function unsentReports() {
  session.watchReports ??= new Map<string, Report>();
  return session.watchReports as Map<string, Report>;
}

/**
 * Reports the time watched since the last report, and the position. Reports are sent one after the other, so that a
 * late one can't overwrite a newer position. Each includes the time of earlier ones that failed.
 */
export function reportWatched(report: Report): Promise<ApiResponse> {
  const { media_id } = report;
  const earlier = unsentReports().get(media_id)?.watched_duration ?? 0;
  unsentReports().set(media_id, { ...report, watched_duration: earlier + report.watched_duration });
  return sendUnsentReport(media_id);
}

const RETRY_MS = 30_000;
let isRetrying = false;
/** Sends all reports again later, or once the server can be reached: their players may have closed. */
function retryLater() {
  if (isRetrying) return;
  isRetrying = true;
  retryAfter(RETRY_MS, () => {
    isRetrying = false;
    for (const media_id of unsentReports().keys()) void inBackground(() => sendUnsentReport(media_id));
  });
}

/** Sends what the server has not accepted yet, if there is anything. */
export function sendUnsentReport(media_id: string): Promise<ApiResponse> {
  const unsent = unsentReports();
  return enqueue(`watched ${media_id}`, async () => {
    // Another user may be signed in by now.
    if (unsent !== session.watchReports) return;
    const sent = unsent.get(media_id);
    // The previous report already included this one.
    if (!sent) return { success: true, data: undefined };
    const answer = await HomeApi.uploadVideoDuration(sent);
    if (!answer) retryLater();
    const newest = unsent.get(media_id);
    if (answer?.success && newest === sent) unsent.delete(media_id);
    else if (answer?.success && newest)
      unsent.set(media_id, { ...newest, watched_duration: newest.watched_duration - sent.watched_duration });
    return answer;
  });
}

/** Adds unsent reports to a record from the server. Some may be accepted while the record is being loaded. */
export async function withUnsentReports(media_id: string, request: Promise<WatchRecord | undefined>) {
  const before = unsentReports().get(media_id);
  const record = await request;
  const late = unsentReports().get(media_id);
  const newest = late ?? before;
  if (!newest) return record;
  const watched_duration = (record?.watched_duration ?? 0) + (late?.watched_duration ?? 0);
  return { ...record, played: newest.played, watched_duration };
}
