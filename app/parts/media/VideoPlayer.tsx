// In browsers the player needs what this one sets up.
import 'expo-modules-core';
import { VideoView } from 'expo-video';
import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomPressable, IconButton } from '#/components';
import { transRushTime } from '#/domain/dates';
import { onBackKey } from '#/platform/backKey';
import { fullScreen, onFullScreenLeft } from '#/platform/fullScreen';
import { session } from '#/session/session';
import { SeekBar } from './SeekBar';
import { type PlaybackEvents, type PlayerData, usePlayback } from './usePlayback';

export type VideoPlayerRef = { start: () => void; pause: () => void; stop: () => void };

type VideoPlayerProps = PlaybackEvents & {
  ref?: Ref<VideoPlayerRef>;
  data: PlayerData;
  /** Whoever shows the player lets it fill the app meanwhile. */
  onFullScreenChange?: (event: { status: boolean }) => void;
};

const RATES = [1, 1.25, 1.5, 2];
/** So long the controls stay over a running film. */
const SIGHT = 4000;

/** Plays a film, with its own controls; it fills its box. */
export function VideoPlayer({ ref, data, ...on }: VideoPlayerProps) {
  const { player, isRunning, at, duration, rate, start, pause, ...playback } = usePlayback(data, on);
  const [isFull, setFull] = useState(false);
  const [touches, setTouches] = useState(0);
  const [isInSight, setInSight] = useState(true);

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

  useImperativeHandle(ref, () => ({ start, pause, stop: pause }));
  const seek = (seconds: number) => {
    touch();
    playback.seek(seconds);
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
      <View
        style={[styles.bar, !isInSight && styles.hidden]}
        pointerEvents={isInSight ? 'auto' : 'none'}
        // Whoever comes with the keyboard sees them again.
        onFocus={touch}
      >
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
          repeats
          style={styles.button}
          onPress={press(() => playback.changeRate(RATES[(RATES.indexOf(rate) + 1) % RATES.length] ?? 1))}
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
