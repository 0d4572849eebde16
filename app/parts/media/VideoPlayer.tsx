// In browsers the player needs what this one sets up.
import 'expo-modules-core';
import { useEventListener } from 'expo';
import { useVideoPlayer, VideoView } from 'expo-video';
import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomPressable, IconButton } from '#/components';
import { transRushTime } from '#/domain/dates';
import { onBackKey } from '#/platform/backKey';
import { fullScreen, onFullScreenLeft } from '#/platform/fullScreen';
import { session } from '#/session/session';
import { SeekBar } from './SeekBar';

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
export type VideoPlayerRef = { start: () => void; pause: () => void; stop: () => void };

type VideoPlayerProps = {
  ref?: Ref<VideoPlayerRef>;
  data: PlayerData;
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
  /** Whoever shows the player lets it fill the app meanwhile. */
  onFullScreenChange?: (event: { status: boolean }) => void;
  onError?: (event: { message: string }) => void;
};

const RATES = [1, 1.25, 1.5, 2];
const TICK = 500;
/** So long the controls stay over a running film. */
const SIGHT = 4000;
/** Whoever stopped this close to the end has seen it all, and begins again. */
const LAST_SECONDS = 1;

const sourceOf = ({ play_auth = '', private_url, isPrivate, referer }: PlayerData) =>
  isPrivate && private_url
    ? { uri: private_url, ...(referer && { headers: { Referer: referer } }) }
    : { uri: play_auth };

/** Plays a film, with its own controls; it fills its box. */
export function VideoPlayer({ ref, data, ...on }: VideoPlayerProps) {
  const player = useVideoPlayer(sourceOf(data));
  const told = useRef({ isPrepared: false, isStarted: false, isRunning: false, isAtEnd: false });
  const [isRunning, setRunning] = useState(false);
  const [at, setAt] = useState(0);
  const [duration, setDuration] = useState(0);
  const [rate, setRate] = useState(1);
  const [isFull, setFull] = useState(false);
  const [touches, setTouches] = useState(0);
  const [isInSight, setInSight] = useState(true);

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
    const { played = 0 } = data;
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

  // biome-ignore lint/correctness/useExhaustiveDependencies: each touch brings the controls back
  useEffect(() => {
    setInSight(true);
    if (!isRunning) return;
    const timer = setTimeout(() => setInSight(false), SIGHT);
    return () => clearTimeout(timer);
  }, [isRunning, touches]);
  /** What is pressed here doesn't reach the page, which notes that the user is there. */
  const touch = () => {
    session.group_touch_time = Date.now();
    setTouches((count) => count + 1);
  };

  const start = () => (told.current.isAtEnd ? player.replay() : player.play());
  const pause = () => {
    player.pause();
    // While it loads it has stopped already, and won't say so again.
    paused();
  };
  useImperativeHandle(ref, () => ({ start, pause, stop: pause }));
  const seek = (seconds: number) => {
    touch();
    told.current.isAtEnd = false;
    player.currentTime = seconds;
    place(seconds);
  };

  const turn = (status: boolean) => {
    if (status === isFull) return;
    setFull(status);
    fullScreen(status);
    on.onFullScreenChange?.({ status });
  };
  const leaveFullScreen = useEffectEvent(() => turn(false));
  useEffect(() => {
    if (!isFull) return;
    const forgetKey = onBackKey(() => {
      leaveFullScreen();
      return true;
    });
    const forgetBrowser = onFullScreenLeft(() => leaveFullScreen());
    return () => {
      forgetKey();
      forgetBrowser();
      fullScreen(false);
    };
  }, [isFull]);

  const press = (work: () => void) => () => {
    touch();
    work();
  };
  return (
    <View style={styles.box}>
      <VideoView player={player} nativeControls={false} playsInline contentFit="contain" style={styles.film} />
      <Pressable testID="film" accessible={false} tabIndex={-1} style={StyleSheet.absoluteFill} onPress={touch} />
      <View style={[styles.bar, !isInSight && styles.hidden]} pointerEvents={isInSight ? 'auto' : 'none'}>
        <IconButton
          icon={isRunning ? 'pause' : 'play'}
          label={isRunning ? '暂停' : '播放'}
          size={sizes.BigMoreIcon}
          color={colors.WHITE}
          style={styles.button}
          onPress={press(isRunning ? pause : start)}
        />
        <Text style={styles.time}>{transRushTime(at)}</Text>
        <SeekBar
          at={at}
          duration={duration}
          disabled={!duration}
          trackColor={colors.PLACEHOLDER}
          onSeek={seek}
          style={styles.slider}
        />
        <Text style={styles.time}>{transRushTime(duration)}</Text>
        <CustomPressable
          aria-label="倍速"
          style={styles.button}
          onPress={press(() => {
            player.playbackRate = RATES[(RATES.indexOf(rate) + 1) % RATES.length] ?? 1;
          })}
        >
          <Text style={styles.rate}>{rate}x</Text>
        </CustomPressable>
        <IconButton
          icon={isFull ? 'full_screen_exit' : 'full_screen'}
          label={isFull ? '退出全屏' : '全屏'}
          size={sizes.BigMoreIcon}
          color={colors.WHITE}
          style={styles.button}
          onPress={press(() => turn(!isFull))}
        />
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { flex: 1, backgroundColor: colors.BLACK, overflow: 'hidden' },
  // A browser doesn't stretch a film by its edges.
  film: { width: '100%', height: '100%' },
  bar: {
    ...baseStyles.row_vc,
    position: 'absolute',
    left: 0,
    right: 0,
    bottom: 0,
    height: 44,
    backgroundColor: 'rgba(0, 0, 0, 0.5)',
  },
  hidden: { opacity: 0 },
  button: { ...baseStyles.row_hc_vc, width: 44, height: 44 },
  slider: { flex: 1, height: 44, marginHorizontal: 8 },
  time: { color: colors.WHITE, fontSize: 12, fontVariant: ['tabular-nums'] },
  rate: { color: colors.WHITE, fontSize: sizes.SubtitleFont },
});
