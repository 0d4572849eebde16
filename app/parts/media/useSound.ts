import { useEventListener } from 'expo';
import { setAudioModeAsync, useAudioPlayer } from 'expo-audio';
import { useEffect, useRef } from 'react';

type SoundEvents = {
  /** seconds */
  onLoad: (duration: number) => void;
  onPlay: () => void;
  onPause: () => void;
  /** Buffering has started or ended. */
  onWaiting: (isWaiting: boolean) => void;
  onProgress: (seconds: number) => void;
  onEnd: () => void;
  onError: () => void;
};

/** Plays a sound, also in the background. */
export function useSound(address: string, name: string, events: SoundEvents) {
  const player = useAudioPlayer(address);
  const lastState = useRef({ duration: 0, isRunning: false });
  useEffect(() => {
    const mode = { shouldPlayInBackground: true, playsInSilentMode: true, interruptionMode: 'doNotMix' } as const;
    setAudioModeAsync(mode).catch((error) => console.debug('sound stays in front', error));
  }, []);

  /** Returns whether the state has changed. */
  const updateRunning = (isRunning: boolean) => {
    const hasChanged = lastState.current.isRunning !== isRunning;
    lastState.current.isRunning = isRunning;
    return hasChanged;
  };
  const reportPause = () => {
    if (updateRunning(false)) events.onPause();
  };
  useEventListener(player, 'playbackStatusUpdate', (status) => {
    if (status.error) {
      reportPause();
      return events.onError();
    }
    // Browsers report `isLoaded` from the start, so the duration is used.
    if (status.duration && !lastState.current.duration) {
      lastState.current.duration = status.duration;
      events.onLoad(status.duration);
    }
    if (status.didJustFinish) {
      if (!updateRunning(false)) return;
      // On phones the player would start again by itself.
      player.pause();
      void player.seekTo(0);
      return events.onEnd();
    }
    // In browsers the status isn't `playing` while buffering.
    const isPlaying = status.playing || player.playing;
    if (!isPlaying) return reportPause();
    if (updateRunning(true)) events.onPlay();
    events.onWaiting(status.isBuffering);
    events.onProgress(status.currentTime);
  });

  return {
    start: () => {
      // Without lock-screen controls, Android stops background sound after some minutes.
      player.setActiveForLockScreen(true, { title: name });
      player.play();
    },
    pause: () => {
      player.pause();
      reportPause();
    },
    seek: (seconds: number) => void player.seekTo(seconds),
  };
}
