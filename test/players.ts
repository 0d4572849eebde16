// Mocks of the video and audio players: they follow the test's clock, and emit events in Android's order.
import { useEffect, useMemo } from 'react';
import { View } from 'react-native';

type Listener = (event: object) => void;

class Player {
  duration = 60;
  playing = false;
  status = 'idle';
  #rate = 1;
  /** the position at the last start, stop or seek, and the time of that */
  #from = { place: 0, time: 0 };
  #end?: ReturnType<typeof setTimeout>;
  #ticks?: ReturnType<typeof setInterval>;
  #listeners: { name: string; listener: Listener }[] = [];

  /**
   * The ready status comes from a timer, so listeners added right after construction still hear
   * it.
   */
  constructor(readonly source: unknown) {
    players.push(this);
    setTimeout(() => this.#turn('readyToPlay'));
  }
  addListener(name: string, listener: Listener) {
    const entry = { name, listener };
    this.#listeners.push(entry);
    return {
      remove: () => {
        // Builds a new array, so a listener that removes itself during `#emit` does not disturb
        // the loop over the old one.
        this.#listeners = this.#listeners.filter((other) => other !== entry);
      },
    };
  }
  #emit(name: string, event: object = {}) {
    for (const entry of this.#listeners) if (entry.name === name) entry.listener(event);
  }
  /** Audio players send everything in one event. */
  #report(changes: object = {}) {
    const { duration, currentTime, playing, status } = this;
    const isBuffering = status === 'loading';
    const event = { duration, currentTime, playing, isBuffering, didJustFinish: false, error: null, ...changes };
    this.#emit('playbackStatusUpdate', event);
  }

  /**
   * Computed from the clock on each read: 5 seconds after a start at 10 with rate 2, it is 20.
   */
  get currentTime() {
    const { place, time } = this.#from;
    return this.playing ? place + ((Date.now() - time) / 1000) * this.#rate : place;
  }
  /**
   * Restarts the measurement and replaces the end timer, which exists only during playback. `#run`
   * must therefore set `playing` first.
   */
  set currentTime(place: number) {
    this.#from = { place, time: Date.now() };
    clearTimeout(this.#end);
    if (this.playing) this.#end = setTimeout(() => this.#finish(), ((this.duration - place) / this.#rate) * 1000);
  }
  /**
   * Passing `duration` as the place keeps `#run` from sending its own report, so the stop is
   * reported once, with `didJustFinish`.
   */
  #finish() {
    this.#emit('playToEnd');
    this.#run(false, this.duration);
    this.#report({ didJustFinish: true });
  }
  get playbackRate() {
    return this.#rate;
  }
  set playbackRate(playbackRate: number) {
    // Read under the old rate, then set again under the new one, which also reschedules the end:
    // at 10 of 60, rate 2 leaves 25 seconds.
    const place = this.currentTime;
    this.#rate = playbackRate;
    this.currentTime = place;
    this.#emit('playbackRateChange', { playbackRate });
  }

  #turn(status: string, error?: { message: string }) {
    this.status = status;
    this.#emit('statusChange', { status, error });
    this.#report({ error: error?.message ?? null });
  }
  /**
   * The default `place` is evaluated before `playing` changes, so a pause still gets the moving
   * position. Without a change of state, no events are sent.
   */
  #run(playing: boolean, place = this.currentTime) {
    if (this.playing === playing) return;
    this.playing = playing;
    this.currentTime = place;
    clearInterval(this.#ticks);
    if (playing) this.#ticks = setInterval(() => this.#report(), 500);
    this.#emit('playingChange', { isPlaying: playing });
    if (place < this.duration) this.#report();
  }
  play = () => this.#run(true);
  pause = () => this.#run(false);
  replay = () => {
    this.currentTime = 0;
    this.play();
  };
  seekTo = async (place: number) => {
    this.currentTime = place;
  };
  replaceAsync = async () => this.#turn('readyToPlay');
  setActiveForLockScreen = () => {};

  /** Buffers, as if no data came. */
  stall() {
    // The status changes first, so its report still says `playing: true`.
    this.#turn('loading');
    this.#run(false);
  }
  recover() {
    this.#turn('readyToPlay');
    this.play();
  }
  fail(message: string) {
    this.#turn('error', { message });
    this.#run(false);
  }
}

/** Every player that was created, in order. */
export const players: Player[] = [];

export function useVideoPlayer(source: unknown) {
  // Callers may pass a new but equal object on each render; comparing by text keeps the same
  // player.
  const address = JSON.stringify(source);
  const player = useMemo(() => new Player(JSON.parse(address)), [address]);
  // Returns `pause` as the cleanup, which runs on unmount or when the source changes. It is an
  // arrow function, so it keeps its `this`.
  useEffect(() => player.pause, [player]);
  return player;
}
export const useAudioPlayer = useVideoPlayer;
export const VideoView = View;
export const setAudioModeAsync = async () => {};
