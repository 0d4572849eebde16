import type { FileAddress, VideoPlay, WatchRecord } from '#/domain/records';
import { action } from '../action';

/** How long the user has watched since the last report; positions are in seconds. */
type WatchedTime = {
  media_id: string;
  /** 1 video, 2 audio */
  media_type: number;
  group_id: string;
  duration: number;
  played: number;
  watched_duration: number;
  /** only for videos */
  video_id?: string;
};

/** What people study and watch, and how long. */
export const learningActions = {
  getCloudFileUrl: action<{ quote_id: string }, FileAddress>('GET_CLOUD_FILE_URL'),
  getVideoInfo: action<
    { video_id: string; media_id?: string; needRecord?: boolean },
    { play: VideoPlay; record?: WatchRecord }
  >('GET_VIDEO_INFO'),
  uploadVideoDuration: action<WatchedTime>('UPLOAD_VIDEO_DURATION'),
  groupVisitRecorder: action<{ group_id: string; role_type: string }>('GROUP_VISIT_RECORDER'),
  getStudyLearnLength: action<{ group_id: string; user_id: string }>('GET_STUDY_LENGTH_DATA'),
  setStudyLearnLength: action<{ duration: number }>('SET_STUDY_LENGTH_DATA'),
};
