import { toastDeleted, toastForbidden } from '#/feedback/resources';
import { HomeApi } from '#/net/api';
import { mapData } from '#/net/response';
import { withUnsentReports } from './watchReports';

/** The address of a stored file. Audio recordings come as the transcoded version that every phone can play. */
export const queryResourceInfo = (file: { quote_id: string }) =>
  mapData(HomeApi.sourceInfo(file), (stored) => ({ ...stored, url: stored.audio_transcode_url || stored.url }));

/** How far the user has come with a video or audio file: an empty record for a new one, undefined without an answer. */
export const getVideoRecordInfo = (media: { media_id: string }) =>
  withUnsentReports(
    media.media_id,
    HomeApi.video_record(media).then((answer) => (answer?.success ? (answer.data ?? {}) : undefined)),
  );

const NO_RIGHT = 50001;
/** Loads a document, which may be somebody else's. `reader` is the user's id if they follow a share link. */
export async function queryResourceAnywayInfo(node_id: string, reader?: string) {
  const answer = await HomeApi.queryNodeAnyway({ node_id, ...(reader && { from_type: 1, from_user_id: reader }) });
  if (answer && !answer.success) {
    if (answer.code === NO_RIGHT) toastForbidden();
    else toastDeleted();
  }
  return answer;
}
