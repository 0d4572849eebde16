import { useEffect, useId, useRef } from 'react';
import { transSecondToHms } from '#/domain/dates';
import { toast_fail } from '#/feedback/toast';
import { buriedFront } from '#/net/analytics';
import { getApiReferer } from '#/net/privateVideos';
import { keepAwake } from '#/platform/keepAwake';
import type { Video } from './loadVideo';
import { useRecorder } from './useRecorder';
import { VideoPlayer, type VideoPlayerRef } from './VideoPlayer';

type WatchedVideoProps = {
  video: Video;
  /** the course that the film belongs to: then the school hears how long it is watched */
  group_id?: string;
  /** the second at which it begins */
  played?: number;
  /** tells where the user is in a film of a course */
  onPlayed?: (seconds: number) => void;
  /** how the film is called in the statistics */
  named: { id?: string; name?: string; nodeId?: string };
  /** false while the film fills the app */
  onShowNav: (show: boolean) => void;
  onWatched?: () => void;
};

/** Whoever leaves a film sooner has not watched it. */
const LEAST = 0.01;

/** Plays a film and records that. Loading it anew takes a new component. */
export function WatchedVideo({
  video,
  group_id,
  played = 0,
  onPlayed,
  named,
  onShowNav,
  onWatched,
}: WatchedVideoProps) {
  const { media_id, video_id, private_url } = video;
  const player = useRef<VideoPlayerRef>(null);
  const reached = useRef({ played: 0, duration: 0, isFull: false });
  const recorder = useRecorder({
    media: group_id ? { media_type: 1, media_id, video_id, group_id } : undefined,
    record: video.record,
    least: LEAST,
    onWatched,
    pause: () => player.current?.pause(),
  });
  const owner = useId();
  useEffect(() => keepAwake(owner), [owner]);

  const note = (type: 'video-play' | 'video-pause') =>
    buriedFront(type, {
      video: {
        ...named,
        endPoint: transSecondToHms(reached.current.played),
        isFullScreen: reached.current.isFull,
        quality: 540,
        size: transSecondToHms(video.duration ?? 0),
        volume: 100,
      },
    });
  const start = () => {
    recorder.start();
    note('video-play');
  };
  return (
    <VideoPlayer
      ref={player}
      data={{ ...video, played, isPrivate: Boolean(private_url), referer: getApiReferer() }}
      onPrepareDone={({ duration }) => {
        reached.current.duration = duration / 1000;
      }}
      onPlayingProgress={({ progress }) => {
        if (!group_id) return;
        const { duration } = reached.current;
        const seconds = (duration * progress) / 100;
        reached.current.played = seconds;
        recorder.at(seconds, duration);
        onPlayed?.(seconds);
      }}
      onPlayFirstStarted={start}
      onPlayResume={start}
      onPlayPause={() => {
        recorder.pause();
        note('video-pause');
      }}
      onPlayCompleted={recorder.end}
      onWaiting={({ status }) => recorder.flow(!status)}
      onRateChange={({ rate }) => recorder.turn(rate)}
      onFullScreenChange={({ status }) => {
        reached.current.isFull = status;
        onShowNav(!status);
      }}
      onError={() => toast_fail('视频播放出现异常')}
    />
  );
}
