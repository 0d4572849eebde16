import { useEventListener } from 'expo';
import { useVideoPlayer } from 'expo-video';
import { useEffect, useEffectEvent, useRef, useState } from 'react';

/** What there is to play. */
export type PlayerData = {
  /** where the film is to be had */
  play_auth?: string;
  /** the seconds at which it begins */
  played?: number;
  /** a copy that plays in place of it, and the referer by which its server knows the app */
  private_url?: string;
  isPrivate?: boolean;
  referer?: string;
};

export type PlaybackEvents = {
  /** milliseconds */
  onPrepareDone?: (event: { duration: number }) => void;
  onPlayFirstStarted?: () => void;
  onPlayResume?: () => void;
  onPlayPause?: () => void;
  onPlayCompleted?: () => void;
  /** percent of the length */
  onPlayingProgress?: (event: { progress: number }) => void;
  /** It waits for data, or goes on. */
  onWaiting?: (event: { status: boolean }) => void;
  onRateChange?: (event: { rate: number }) => void;
  onError?: (event: { message: string }) => void;
};

const TICK = 500;
/** Whoever stopped this close to the end has seen it all, and begins again. */
const LAST_SECONDS = 1;

const sourceOf = ({ play_auth = '', private_url, isPrivate, referer }: PlayerData) =>
  isPrivate && private_url
    ? { uri: private_url, ...(referer && { headers: { Referer: referer } }) }
    : { uri: play_auth };

/** A film as it plays: where it is, what moves it, and what its page is told. */
export function usePlayback(data: PlayerData, on: PlaybackEvents) {
  const player = useVideoPlayer(sourceOf(data));
  const told = useRef({ isPrepared: false, isStarted: false, isRunning: false, isAtEnd: false });
  const [isRunning, setRunning] = useState(false);
  const [at, setAt] = useState(0);
  const [duration, setDuration] = useState(0);
  const [rate, setRate] = useState(1);

  const run = (running: boolean) => {
    told.current.isRunning = running;
    setRunning(running);
  };
  const paused = () => {
    if (!told.current.isRunning) return;
    run(false);
    on.onPlayPause?.();
  };
  const place = (seconds: number) => {
    setAt(seconds);
    on.onPlayingProgress?.({ progress: (seconds / player.duration) * 100 });
  };

  useEventListener(player, 'statusChange', ({ status, error }) => {
    if (status === 'error') {
      paused();
      on.onError?.({ message: error?.message ?? '' });
    }
    if (told.current.isRunning) on.onWaiting?.({ status: status === 'loading' });
    if (status !== 'readyToPlay' || told.current.isPrepared) return;
    told.current.isPrepared = true;
    const played = at || (data.played ?? 0);
    setDuration(player.duration);
    on.onPrepareDone?.({ duration: player.duration * 1000 });
    if (played && played < player.duration - LAST_SECONDS) {
      player.currentTime = played;
      place(played);
    }
  });
  useEventListener(player, 'playingChange', ({ isPlaying }) => {
    if (isPlaying && !told.current.isRunning) {
      const isFirst = !told.current.isStarted;
      Object.assign(told.current, { isStarted: true, isAtEnd: false });
      run(true);
      if (isFirst) on.onPlayFirstStarted?.();
      else on.onPlayResume?.();
    }
    // Phones stop to load, browsers just before the end: neither is a pause.
    const isCut = player.status === 'loading' || player.currentTime >= player.duration - 0.3;
    if (!isPlaying && !isCut) paused();
  });
  useEventListener(player, 'playToEnd', () => {
    if (!told.current.isRunning) return;
    told.current.isAtEnd = true;
    place(player.duration);
    run(false);
    on.onPlayCompleted?.();
  });
  useEventListener(player, 'playbackRateChange', ({ playbackRate }) => {
    setRate(playbackRate);
    on.onRateChange?.({ rate: playbackRate });
  });
  // The player's own clock would go on in a browser after the screen has closed.
  const tick = useEffectEvent(() => place(player.currentTime));
  useEffect(() => {
    if (!isRunning) return;
    const timer = setInterval(() => tick(), TICK);
    return () => clearInterval(timer);
  }, [isRunning]);

  const start = async () => {
    if (player.status === 'error') {
      // It goes on where it broke off.
      told.current.isPrepared = false;
      await player.replaceAsync(sourceOf(data));
    }
    if (told.current.isAtEnd) player.replay();
    else player.play();
  };
  const pause = () => {
    player.pause();
    // While it loads it has stopped already, and won't say so again.
    paused();
  };
  const seek = (seconds: number) => {
    told.current.isAtEnd = false;
    player.currentTime = seconds;
    place(seconds);
  };
  const changeRate = (next: number) => {
    player.playbackRate = next;
  };
  return { player, isRunning, at, duration, rate, start, pause, seek, changeRate };
}
