import { HomeActions } from '#/actions';
import type { VideoPlay, WatchRecord } from '#/domain/records';
import { queryResourceAnywayInfo } from '#/flows/courseCalls';
import { type Answer, withData } from '#/net/answer';
import { HomeApi } from '#/net/api';
import { privateAddress } from '#/net/privateVideos';
import { dispatchAsync } from '#/session/session';

/** The film behind a resource, a document or a link of a page. */
export type VideoSource = {
  /** of the resource or document */
  id?: string;
  from?: 'course' | 'subgroup' | 'document' | 'sharedDocument';
  /** Pages name the film itself; nobody asks how far the user has watched it. */
  video_id?: string;
  quote_id?: string;
};
export type Video = VideoPlay & {
  video_id: string;
  media_id: string;
  /** a copy for the network that the phone is in */
  private_url: string;
  /** missing when it could not be had */
  record?: WatchRecord;
};

type Film = { video_id?: string; id?: string };
const filmOf = ({ resource }: { resource?: Film }) => resource ?? {};

const find = {
  course: (node_id: string) => withData(dispatchAsync(HomeActions.getGroupNode({ node_id })), filmOf),
  subgroup: (node_id: string) => withData(dispatchAsync(HomeActions.getSubGroupNode({ node_id })), filmOf),
  document: (node_id: string): Promise<Answer<Film>> => HomeApi.queryNode({ node_id }),
  sharedDocument: (node_id: string) => withData(queryResourceAnywayInfo(node_id), filmOf),
};

/** All that a player needs to show a film. */
export async function loadVideo({ id = '', from, video_id, quote_id }: VideoSource): Promise<Answer<Video>> {
  const found: Answer<Film> = from ? await find[from](id) : { success: true, data: { video_id, id: quote_id } };
  if (!found?.success) return found;
  const film = { video_id: found.data.video_id ?? '', media_id: found.data.id ?? '' };
  if (!film.video_id) return;
  const answer = await dispatchAsync(HomeActions.getVideoInfo({ ...film, needRecord: Boolean(from) }));
  if (!answer?.success) return answer;
  const { play, record } = answer.data;
  return { success: true, data: { ...play, ...film, record, private_url: await privateAddress(play) } };
}
