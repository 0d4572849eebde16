import { useEffect, useEffectEvent, useState } from 'react';
import { DeviceEventEmitter } from 'react-native';
import { HomeActions } from '#/actions';
import type { WatchRecord } from '#/domain/records';
import { toast_success } from '#/feedback/toast';
import { LEARN_TIME_OUT } from '#/flows/course/learning';
import { HomeApi } from '#/net/api';
import { dispatchAsync, readState } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import { watchRecorder } from './recorder';

const SOUND = 2;
const HALF_MINUTE = 30_000;

/** A film or sound of a course, as its records name it. */
type CourseMedia = {
  /** 1 video, 2 audio */
  media_type: 1 | 2;
  media_id: string;
  video_id?: string;
  group_id: string;
};

type Watching = {
  /** What is not of a course is not recorded. */
  media?: CourseMedia;
  /** nothing when it could not be had */
  record?: WatchRecord;
  least?: number;
  onWatched?: () => void;
  /** for a student who has done nothing for long */
  pause: () => void;
};

/** Reports what is watched of a course's film or sound, for as long as the component that plays it is there. */
export function useRecorder({ media, record, least, onWatched, pause }: Watching) {
  const watched = useEffectEvent(() => onWatched?.());
  const [recorder] = useState(
    () =>
      media &&
      watchRecorder({
        now: Date.now,
        role: () => readState(userRoleSelector),
        before: record,
        askBefore: async () => {
          const answer = await HomeApi.video_record(media);
          // Where the school refuses to tell, there is nothing to lose.
          return answer && ((answer.success && answer.data) || {});
        },
        send: async (watched_duration, { played, duration }) => {
          const place = { duration, played: Math.floor(played), watched_duration };
          const answer = await dispatchAsync(HomeActions.uploadVideoDuration({ ...media, ...place }));
          if (answer?.success && media.media_type === SOUND) toast_success('记录成功!');
          return Boolean(answer?.success);
        },
        least,
        onWatched: watched,
      }),
  );
  const [isPlayed, setPlayed] = useState(false);
  useEffect(() => {
    if (!isPlayed || !recorder) return;
    const timer = setInterval(() => void recorder.report(), HALF_MINUTE);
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
    /** It goes on, or waits for data. */
    flow: (isFlowing: boolean) => (isFlowing ? recorder?.start() : recorder?.hold()),
    at: (played: number, duration: number) => recorder?.at({ played, duration }),
    turn: (rate: number) => recorder?.turn(rate),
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
