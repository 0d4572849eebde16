import { useEventListener } from 'expo';
import { useVideoPlayer } from 'expo-video';
import { useEffect, useEffectEvent, useRef, useState } from 'react';

/** The source of a video. */
export type PlayerData = {
  /** URL of the video */
  play_auth?: string;
  /** initial position in seconds */
  played?: number;
  /** URL of a copy to play instead, and the referer that its server requires */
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
  /** percentage of the length */
  onPlayingProgress?: (event: { progress: number }) => void;
  /** Buffering has started or ended. */
  onWaiting?: (event: { status: boolean }) => void;
  onRateChange?: (event: { rate: number }) => void;
  onError?: (event: { message: string }) => void;
};

const TICK_MS = 500;
/** A video that was stopped this close to its end starts from the beginning. */
const LAST_SECONDS = 1;

const sourceOf = ({ play_auth = '', private_url, isPrivate, referer }: PlayerData) =>
  isPrivate && private_url
    ? { uri: private_url, ...(referer && { headers: { Referer: referer } }) }
    : { uri: play_auth };

/** The state of a video player, its controls, and its events. */
export function usePlayback(data: PlayerData, events: PlaybackEvents) {
  const player = useVideoPlayer(sourceOf(data));
  const playerState = useRef({ isPrepared: false, isStarted: false, isRunning: false, isAtEnd: false });
  const [isRunning, setRunning] = useState(false);
  const [position, setPosition] = useState(0);
  const [duration, setDuration] = useState(0);
  const [rate, setRate] = useState(1);

  const updateRunning = (running: boolean) => {
    playerState.current.isRunning = running;
    setRunning(running);
  };
  const reportPause = () => {
    if (!playerState.current.isRunning) return;
    updateRunning(false);
    events.onPlayPause?.();
  };
  const reportPosition = (seconds: number) => {
    setPosition(seconds);
    events.onPlayingProgress?.({ progress: (seconds / player.duration) * 100 });
  };

  useEventListener(player, 'statusChange', ({ status, error }) => {
    if (status === 'error') {
      reportPause();
      events.onError?.({ message: error?.message ?? '' });
    }
    if (playerState.current.isRunning) events.onWaiting?.({ status: status === 'loading' });
    if (status !== 'readyToPlay' || playerState.current.isPrepared) return;
    playerState.current.isPrepared = true;
    const played = position || (data.played ?? 0);
    setDuration(player.duration);
    events.onPrepareDone?.({ duration: player.duration * 1000 });
    if (played && played < player.duration - LAST_SECONDS) {
      player.currentTime = played;
      reportPosition(played);
    }
  });
  useEventListener(player, 'playingChange', ({ isPlaying }) => {
    if (isPlaying && !playerState.current.isRunning) {
      const isFirst = !playerState.current.isStarted;
      Object.assign(playerState.current, { isStarted: true, isAtEnd: false });
      updateRunning(true);
      if (isFirst) events.onPlayFirstStarted?.();
      else events.onPlayResume?.();
    }
    // Phones stop while buffering, browsers just before the end: neither is a pause.
    const isInterruption = player.status === 'loading' || player.currentTime >= player.duration - 0.3;
    if (!isPlaying && !isInterruption) reportPause();
  });
  useEventListener(player, 'playToEnd', () => {
    if (!playerState.current.isRunning) return;
    playerState.current.isAtEnd = true;
    reportPosition(player.duration);
    updateRunning(false);
    events.onPlayCompleted?.();
  });
  useEventListener(player, 'playbackRateChange', ({ playbackRate }) => {
    setRate(playbackRate);
    events.onRateChange?.({ rate: playbackRate });
  });
  // In browsers the player's own time events would continue after the screen has closed.
  const tick = useEffectEvent(() => reportPosition(player.currentTime));
  useEffect(() => {
    if (!isRunning) return;
    const timer = setInterval(() => tick(), TICK_MS);
    return () => clearInterval(timer);
  }, [isRunning]);

  const start = async () => {
    if (player.status === 'error') {
      // Resumes where it failed.
      playerState.current.isPrepared = false;
      await player.replaceAsync(sourceOf(data));
    }
    if (playerState.current.isAtEnd) player.replay();
    else player.play();
  };
  const pause = () => {
    player.pause();
    // A player that is buffering has stopped already, and fires no event for the pause.
    reportPause();
  };
  const seek = (seconds: number) => {
    playerState.current.isAtEnd = false;
    player.currentTime = seconds;
    reportPosition(seconds);
  };
  const changeRate = (next: number) => {
    player.playbackRate = next;
  };
  return { player, isRunning, position, duration, rate, start, pause, seek, changeRate };
}
