import type { FileAddress, VideoPlay, WatchRecord } from '#/domain/records';
import { service } from '../endpoint';

const out = service('baseApi_out');
const inner = service('baseApi_inner');

/** Seconds of a video (1) or audio (2) that were watched. */
type WatchedTime = {
  media_id: string;
  media_type: number;
  duration: number;
  played: number;
  watched_duration: number;
  group_id: string;
  video_id?: string;
};

/** Stored files and videos. */
export const mediaApi = {
  sourceInfo: out.get<{ quote_id: string }, FileAddress>('cloud/file_url/:quote_id'),
  video_vod: out.get<{ quote_id: string }, { download_url?: string }>('vod/video/:quote_id'),
  video_auth: out.get<{ video_id: string }, VideoPlay>('vod/video/play_auth/:video_id'),
  video_record: inner.get<{ media_id: string }, WatchRecord>('vod/duration/:media_id'),
  uploadVideoDuration: inner.post<WatchedTime>('vod/duration/:media_id'),
  video_auth_vod: out.post<
    { title: string; file_name: string; file_size: number },
    { upload_auth: string; upload_address: string; video_id: string }
  >('vod/video/auth'),
  video_auth_vod_refresh: inner.get('vod/video/auth/refresh'),
  video_geo_ip: inner.get('vod/geo_ip/country'),
};
