import { record, text } from '#/domain/read';
import { FileAddress, VideoPlay, WatchRecord } from '#/domain/records';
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
  sourceInfo: out.get<{ quote_id: string }>('cloud/file_url/:quote_id').gives(FileAddress),
  video_vod: out.get<{ quote_id: string }>('vod/video/:quote_id').gives(record({}, { download_url: text })),
  video_auth: out.get<{ video_id: string }>('vod/video/play_auth/:video_id').gives(VideoPlay),
  video_record: inner.get<{ media_id: string }>('vod/duration/:media_id').mayGive(WatchRecord),
  uploadVideoDuration: inner.post<WatchedTime>('vod/duration/:media_id', { changes: false }),
  video_auth_vod: out
    .post<{ title: string; file_name: string; file_size: number }>('vod/video/auth')
    .gives(record({ upload_auth: text, upload_address: text, video_id: text }, {})),
  video_auth_vod_refresh: inner.get('vod/video/auth/refresh'),
  video_geo_ip: inner.get('vod/geo_ip/country'),
};
