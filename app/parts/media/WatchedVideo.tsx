import { useEffect, useId, useRef } from 'react';
import { transSecondToHms } from '#/domain/dates';
import { MediaType } from '#/domain/records';
import { toast_fail } from '#/feedback/toast';
import { buriedFront } from '#/net/analytics';
import { getApiReferer } from '#/net/privateVideos';
import { keepAwake } from '#/platform/keepAwake';
import type { Video } from './loadVideo';
import { useRecorder } from './useRecorder';
import { VideoPlayer, type VideoPlayerRef } from './VideoPlayer';

type WatchedVideoProps = {
  video: Video;
  /** the video's course: with it, the watching time is reported to the server */
  group_id?: string;
  /** initial position in seconds */
  played?: number;
  /** its length in seconds for the reports; by default what the player finds */
  duration?: number;
  /** shows the player's own message when playback fails */
  explainsErrors?: boolean;
  /** called with the current position, only for videos of a course */
  onPlayed?: (seconds: number) => void;
  /** how the video is identified in analytics */
  analytics: { id?: string; name?: string; nodeId?: string };
  /** false while the video is in full screen */
  onShowNav: (show: boolean) => void;
  onWatched?: () => void;
};

/** Leaving before this share of the video doesn't count as watching. */
const MIN_SHARE = 0.01;

/** Plays a video and records the watching time. To reload it, mount a new component. */
export function WatchedVideo({
  video,
  group_id,
  played = 0,
  duration: knownDuration,
  explainsErrors = false,
  onPlayed,
  analytics,
  onShowNav,
  onWatched,
}: WatchedVideoProps) {
  const { media_id, video_id, private_url } = video;
  const player = useRef<VideoPlayerRef>(null);
  const playback = useRef({ played: 0, duration: 0, isFull: false });
  const recorder = useRecorder({
    media: group_id ? { media_type: MediaType.video, media_id, video_id, group_id } : undefined,
    record: video.record,
    minShare: MIN_SHARE,
    onWatched,
    pause: () => player.current?.pause(),
  });
  const wakeLockId = useId();
  useEffect(() => keepAwake(wakeLockId), [wakeLockId]);

  const track = (type: 'video-play' | 'video-pause') =>
    buriedFront(type, {
      video: {
        ...analytics,
        endPoint: transSecondToHms(playback.current.played),
        isFullScreen: playback.current.isFull,
        quality: 540,
        size: transSecondToHms(video.duration ?? 0),
        volume: 100,
      },
    });
  const start = () => {
    recorder.start();
    track('video-play');
  };
  return (
    <VideoPlayer
      ref={player}
      data={{ ...video, played, isPrivate: Boolean(private_url), referer: getApiReferer() }}
      onPrepareDone={({ duration }) => {
        playback.current.duration = knownDuration || duration / 1000;
      }}
      onPlayingProgress={({ progress }) => {
        if (!group_id) return;
        const { duration } = playback.current;
        const seconds = (duration * progress) / 100;
        playback.current.played = seconds;
        recorder.setPosition(seconds, duration);
        onPlayed?.(seconds);
      }}
      onPlayFirstStarted={start}
      onPlayResume={start}
      onPlayPause={() => {
        recorder.pause();
        track('video-pause');
      }}
      onPlayCompleted={recorder.end}
      onWaiting={({ status }) => recorder.setBuffering(status)}
      onRateChange={({ rate }) => recorder.setRate(rate)}
      onFullScreenChange={({ status }) => {
        playback.current.isFull = status;
        onShowNav(!status);
      }}
      onError={({ message }) => toast_fail((explainsErrors && message) || '视频播放出现异常')}
    />
  );
}
