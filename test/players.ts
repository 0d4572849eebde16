// Stand-ins for the players of films and sounds: they run by the test's clock, and speak in Android's order.
import { useEffect, useMemo } from 'react';
import { View } from 'react-native';

type Listener = (event: object) => void;

class Player {
  duration = 60;
  playing = false;
  status = 'idle';
  #rate = 1;
  /** the place at which it was last started, stopped or put, and when that was */
  #from = { place: 0, time: 0 };
  #end?: ReturnType<typeof setTimeout>;
  #ticks?: ReturnType<typeof setInterval>;
  #listeners: { name: string; listener: Listener }[] = [];

  constructor(readonly source: unknown) {
    players.push(this);
    setTimeout(() => this.#turn('readyToPlay'));
  }
  addListener(name: string, listener: Listener) {
    const entry = { name, listener };
    this.#listeners.push(entry);
    return {
      remove: () => {
        this.#listeners = this.#listeners.filter((other) => other !== entry);
      },
    };
  }
  #tell(name: string, event: object = {}) {
    for (const entry of this.#listeners) if (entry.name === name) entry.listener(event);
  }
  /** Sounds tell everything in one event. */
  #report(news: object = {}) {
    const { duration, currentTime, playing, status } = this;
    const isBuffering = status === 'loading';
    const event = { duration, currentTime, playing, isBuffering, didJustFinish: false, error: null, ...news };
    this.#tell('playbackStatusUpdate', event);
  }

  get currentTime() {
    const { place, time } = this.#from;
    return this.playing ? place + ((Date.now() - time) / 1000) * this.#rate : place;
  }
  set currentTime(place: number) {
    this.#from = { place, time: Date.now() };
    clearTimeout(this.#end);
    if (this.playing) this.#end = setTimeout(() => this.#finish(), ((this.duration - place) / this.#rate) * 1000);
  }
  #finish() {
    this.#tell('playToEnd');
    this.#run(false, this.duration);
    this.#report({ didJustFinish: true });
  }
  get playbackRate() {
    return this.#rate;
  }
  set playbackRate(playbackRate: number) {
    const place = this.currentTime;
    this.#rate = playbackRate;
    this.currentTime = place;
    this.#tell('playbackRateChange', { playbackRate });
  }

  #turn(status: string, error?: { message: string }) {
    this.status = status;
    this.#tell('statusChange', { status, error });
    this.#report({ error: error?.message ?? null });
  }
  #run(playing: boolean, place = this.currentTime) {
    if (this.playing === playing) return;
    this.playing = playing;
    this.currentTime = place;
    clearInterval(this.#ticks);
    if (playing) this.#ticks = setInterval(() => this.#report(), 500);
    this.#tell('playingChange', { isPlaying: playing });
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

  /** No data comes for a while. */
  stall() {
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

/** Every player that was opened, the last one last. */
export const players: Player[] = [];

export function useVideoPlayer(source: unknown) {
  const address = JSON.stringify(source);
  const player = useMemo(() => new Player(JSON.parse(address)), [address]);
  useEffect(() => player.pause, [player]);
  return player;
}
export const useAudioPlayer = useVideoPlayer;
export const VideoView = View;
export const setAudioModeAsync = async () => {};
