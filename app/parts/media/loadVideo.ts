import { HomeActions } from '#/actions';
import type { VideoPlay, WatchRecord } from '#/domain/records';
import { queryResourceAnywayInfo } from '#/flows/files';
import { HomeApi } from '#/net/api';
import { privateVideoUrl } from '#/net/privateVideos';
import { type ApiResponse, mapData } from '#/net/response';
import { dispatchAsync } from '#/session/session';

/** The resource, document or link that a video belongs to. */
export type VideoSource = {
  /** id of the resource or document */
  id?: string;
  from?: 'course' | 'subgroup' | 'document' | 'sharedDocument';
  /** Web pages pass the video's own id; then no watching record is loaded. */
  video_id?: string;
  quote_id?: string;
};
export type Video = VideoPlay & {
  video_id: string;
  media_id: string;
  /** seconds, as the course has it; `duration` comes from the video service */
  stored_duration?: number;
  /** URL of a copy in the phone's network */
  private_url: string;
  /** undefined if it could not be loaded */
  record?: WatchRecord;
};

type Film = { video_id?: string; id?: string; duration?: number };
const filmOf = ({ resource }: { resource?: Film }) => resource ?? {};

const loadFilm = {
  course: (node_id: string) => mapData(dispatchAsync(HomeActions.getGroupNode({ node_id })), filmOf),
  subgroup: (node_id: string) => mapData(dispatchAsync(HomeActions.getSubGroupNode({ node_id })), filmOf),
  document: (node_id: string): Promise<ApiResponse<Film>> => HomeApi.queryNode({ node_id }),
  sharedDocument: (node_id: string) => mapData(queryResourceAnywayInfo(node_id), filmOf),
};

/** Loads everything that a player needs for a video. */
export async function loadVideo({ id = '', from, video_id, quote_id }: VideoSource): Promise<ApiResponse<Video>> {
  const source: ApiResponse<Film> = from
    ? await loadFilm[from](id)
    : { success: true, data: { video_id, id: quote_id } };
  if (!source?.success) return source;
  const film = { video_id: source.data.video_id ?? '', media_id: source.data.id ?? '' };
  if (!film.video_id) return;
  const answer = await dispatchAsync(HomeActions.getVideoInfo({ ...film, needRecord: Boolean(from) }));
  if (!answer?.success) return answer;
  const { play, record } = answer.data;
  const stored_duration = source.data.duration;
  return {
    success: true,
    data: { ...play, ...film, stored_duration, record, private_url: await privateVideoUrl(play) },
  };
}
