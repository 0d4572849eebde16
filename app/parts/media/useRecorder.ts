import { useEffect, useEffectEvent, useState } from 'react';
import { DeviceEventEmitter } from 'react-native';
import { HomeActions } from '#/actions';
import { MediaType, type WatchRecord } from '#/domain/records';
import { toast_success } from '#/feedback/toast';
import { LEARN_TIME_OUT } from '#/flows/course/learning';
import { HomeApi } from '#/net/api';
import { dispatchAsync, readState } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import { watchRecorder } from './recorder';

const REPORT_INTERVAL_MS = 30_000;

/** A video or sound of a course, as the server identifies it. */
type CourseMedia = {
  /** 1 video, 2 audio */
  media_type: 1 | 2;
  media_id: string;
  video_id?: string;
  group_id: string;
};

type Watching = {
  /** Left out for media outside a course, which isn't recorded. */
  media?: CourseMedia;
  /** undefined if it could not be loaded */
  record?: WatchRecord;
  minShare?: number;
  onWatched?: () => void;
  /** called when a student has been inactive for long */
  pause: () => void;
};

/** Reports how much of a course's video or sound is played, while the component that plays it is mounted. */
export function useRecorder({ media, record, minShare, onWatched, pause }: Watching) {
  const handleWatched = useEffectEvent(() => onWatched?.());
  const [recorder] = useState(
    () =>
      media &&
      watchRecorder({
        now: Date.now,
        role: () => readState(userRoleSelector),
        previous: record,
        loadPrevious: async () => {
          const answer = await HomeApi.video_record(media);
          // If the server refuses, there is no previous record that could be lost.
          return answer && ((answer.success && answer.data) || {});
        },
        send: async (watched_duration, { played, duration }) => {
          const place = { duration, played: Math.floor(played), watched_duration };
          const answer = await dispatchAsync(HomeActions.uploadVideoDuration({ ...media, ...place }));
          if (answer?.success && media.media_type === MediaType.audio) toast_success('记录成功!');
          return Boolean(answer?.success);
        },
        minShare,
        onWatched: handleWatched,
      }),
  );
  const [isPlayed, setPlayed] = useState(false);
  useEffect(() => {
    if (!isPlayed || !recorder) return;
    const timer = setInterval(() => void recorder.report(), REPORT_INTERVAL_MS);
    return () => clearInterval(timer);
  }, [isPlayed, recorder]);
  useEffect(() => () => void recorder?.leave(), [recorder]);

  const stop = useEffectEvent(pause);
  useEffect(() => {
    const subscription = DeviceEventEmitter.addListener(LEARN_TIME_OUT, () => stop());
    return () => subscription.remove();
  }, []);

  return {
    isPlayed,
    start: () => {
      recorder?.start();
      setPlayed(true);
    },
    /** Buffering has started or ended. */
    setBuffering: (isBuffering: boolean) => (isBuffering ? recorder?.stopCounting() : recorder?.start()),
    setPosition: (played: number, duration: number) => recorder?.setPosition({ played, duration }),
    setRate: (rate: number) => recorder?.setRate(rate),
    pause: () => {
      setPlayed(false);
      void recorder?.pause();
    },
    end: () => {
      setPlayed(false);
      void recorder?.end();
    },
  };
}
