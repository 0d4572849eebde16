import { useEventListener } from 'expo';
import { setAudioModeAsync, useAudioPlayer } from 'expo-audio';
import { useEffect, useRef } from 'react';

type SoundEvents = {
  /** seconds */
  onLoad: (duration: number) => void;
  onPlay: () => void;
  onPause: () => void;
  /** It waits for data, or goes on. */
  onWaiting: (isWaiting: boolean) => void;
  onProgress: (seconds: number) => void;
  onEnd: () => void;
  onError: () => void;
};

/** Plays a sound, also while another app is in front. */
export function useSound(address: string, name: string, on: SoundEvents) {
  const player = useAudioPlayer(address);
  const told = useRef({ duration: 0, isRunning: false });
  useEffect(() => {
    const mode = { shouldPlayInBackground: true, playsInSilentMode: true, interruptionMode: 'doNotMix' } as const;
    setAudioModeAsync(mode).catch((error) => console.debug('sound stays in front', error));
  }, []);

  /** Gives whether that is news. */
  const run = (isRunning: boolean) => {
    const isNews = told.current.isRunning !== isRunning;
    told.current.isRunning = isRunning;
    return isNews;
  };
  const paused = () => {
    if (run(false)) on.onPause();
  };
  useEventListener(player, 'playbackStatusUpdate', (status) => {
    if (status.error) {
      paused();
      return on.onError();
    }
    // Browsers call it loaded from the start.
    if (status.duration && !told.current.duration) {
      told.current.duration = status.duration;
      on.onLoad(status.duration);
    }
    if (status.didJustFinish) {
      if (!run(false)) return;
      // A phone's player would begin again by itself.
      player.pause();
      void player.seekTo(0);
      return on.onEnd();
    }
    // A browser's status has nothing playing while it loads.
    const isPlaying = status.playing || player.playing;
    if (!isPlaying) return paused();
    if (run(true)) on.onPlay();
    on.onWaiting(status.isBuffering);
    on.onProgress(status.currentTime);
  });

  return {
    start: () => {
      // Without its place on the lock screen, Android ends a sound in the background after some minutes.
      player.setActiveForLockScreen(true, { title: name });
      player.play();
    },
    pause: () => {
      player.pause();
      paused();
    },
    seek: (seconds: number) => void player.seekTo(seconds),
  };
}
