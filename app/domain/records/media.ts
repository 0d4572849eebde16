import { list, number, type Read, record, text } from '../read';

/** `media_type` */
export const MediaType = { video: 1, audio: 2 } as const;

/** The URL of a stored file. */
export const FileAddress = record({ url: text }, { audio_transcode_url: text });
export type FileAddress = Read<typeof FileAddress>;

/** What a player needs for a video; `play_auth` is missing until the video is ready. */
export const VideoPlay = record(
  {},
  {
    video_id: text,
    play_auth: text,
    /** seconds */
    duration: number,
    /** copies for the networks of single schools */
    private_vod: list(record({ client_id: text, private_url: text }, {})),
  },
);
export type VideoPlay = Read<typeof VideoPlay>;

/** The user's progress in a video or recording, in seconds. */
export const WatchRecord = record({}, { played: number, duration: number, watched_duration: number });
export type WatchRecord = Read<typeof WatchRecord>;
