// In browsers the player needs what this module sets up.
import 'expo-modules-core';
import { VideoView } from 'expo-video';
import { type Ref, useEffect, useEffectEvent, useImperativeHandle, useState } from 'react';
import { Pressable, StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomPressable, IconButton } from '#/components';
import { transRushTime } from '#/domain/dates';
import { onBackKey } from '#/platform/backKey';
import { onFullScreenExit, setFullScreen } from '#/platform/fullScreen';
import { session } from '#/session/session';
import { SeekBar } from './SeekBar';
import { type PlaybackEvents, type PlayerData, usePlayback } from './usePlayback';

export type VideoPlayerRef = { start: () => void; pause: () => void; stop: () => void };

type VideoPlayerProps = PlaybackEvents & {
  ref?: Ref<VideoPlayerRef>;
  data: PlayerData;
  /** The parent lets the player fill the app meanwhile. */
  onFullScreenChange?: (event: { status: boolean }) => void;
};

/**
 * The rate button steps through these in order and wraps around: from 2, at index 3, (3 + 1) % 4
 * gives index 0 and so 1. A rate that isn't listed has index -1, which also leads to 1.
 */
const RATES = [1, 1.25, 1.5, 2];
/** How long the controls stay visible while a video plays. */
const CONTROLS_VISIBLE_MS = 4000;

/** A video player with its own controls, which fills its box. */
export function VideoPlayer({ ref, data, ...events }: VideoPlayerProps) {
  // `events` goes to the hook whole, but `onFullScreenChange` is called from this component, since
  // full screen is its own state.
  const { player, isRunning, position, duration, rate, start, pause, ...playback } = usePlayback(data, events);
  const [isFullScreen, setIsFullScreen] = useState(false);
  // Never shown: it only has to differ after each touch, so that the effect below runs again.
  const [touchCount, setTouchCount] = useState(0);
  const [areControlsVisible, setControlsVisible] = useState(true);

  // biome-ignore lint/correctness/useExhaustiveDependencies: each touch brings the controls back
  useEffect(() => {
    setControlsVisible(true);
    // While the video is paused no timer starts, so the controls stay.
    if (!isRunning) return;
    const timer = setTimeout(() => setControlsVisible(false), CONTROLS_VISIBLE_MS);
    // A new touch cancels the running timer before the next one starts: after touches at 0 and 3
    // seconds the controls hide at 7, not at 4. It also keeps a timer from firing after a pause or
    // unmount.
    return () => clearTimeout(timer);
  }, [isRunning, touchCount]);
  /** Touches here don't reach the page, which records that the user is active. */
  const onTouch = () => {
    session.group_touch_time = Date.now();
    setTouchCount((count) => count + 1);
  };

  // Without a dependency list the handle is renewed after every render, so a parent always reaches
  // the current `start` and `pause`. `stop` does the same as `pause`.
  useImperativeHandle(ref, () => ({ start, pause, stop: pause }));
  const seek = (seconds: number) => {
    // Counts as a touch, so the controls don't vanish while the user steps through the video with
    // the arrow keys.
    onTouch();
    playback.seek(seconds);
  };

  const changeFullScreen = (status: boolean) => {
    // Leaving can be asked for by the button, the back key or the platform. A request for the
    // state that already holds ends here, so the parent hears of each change once.
    if (status === isFullScreen) return;
    setIsFullScreen(status);
    setFullScreen(status);
    events.onFullScreenChange?.({ status });
  };
  // Sees the current state and callbacks without being a dependency, so the listeners below are
  // set up only when full screen begins, not on each render.
  const leaveFullScreen = useEffectEvent(() => changeFullScreen(false));
  useEffect(() => {
    if (!isFullScreen) return;
    const unsubscribeBackKey = onBackKey(() => {
      leaveFullScreen();
      return true;
    });
    const unsubscribeFullScreen = onFullScreenExit(() => leaveFullScreen());
    // Runs on leaving full screen and also if the player unmounts in it. In the second case this
    // is the only call that takes the app out of full screen, and `onFullScreenChange` isn't
    // called. After a normal exit it repeats the call made by `changeFullScreen`.
    return () => {
      unsubscribeBackKey();
      unsubscribeFullScreen();
      setFullScreen(false);
    };
  }, [isFullScreen]);

  // Wraps the action of a button so that pressing it also restarts the time until the controls
  // hide.
  const withTouch = (action: () => void) => () => {
    onTouch();
    action();
  };
  return (
    <View style={styles.box}>
      <VideoView player={player} nativeControls={false} playsInline contentFit="contain" style={styles.film} />
      <Pressable testID="film" accessible={false} tabIndex={-1} style={StyleSheet.absoluteFill} onPress={onTouch} />
      <View
        style={[styles.bar, !areControlsVisible && styles.hidden]}
        pointerEvents={areControlsVisible ? 'auto' : 'none'}
        // Keyboard focus shows the controls again.
        onFocus={onTouch}
      >
        <IconButton
          icon={isRunning ? 'pause' : 'play'}
          label={isRunning ? '暂停' : '播放'}
          size={sizes.BigMoreIcon}
          color={colors.WHITE}
          style={styles.button}
          onPress={withTouch(isRunning ? pause : start)}
        />
        <Text style={styles.time}>{transRushTime(position)}</Text>
        <SeekBar
          position={position}
          duration={duration}
          disabled={!duration}
          trackColor={colors.PLACEHOLDER}
          onSeek={seek}
          style={styles.slider}
        />
        <Text style={styles.time}>{transRushTime(duration)}</Text>
        <CustomPressable
          aria-label="倍速"
          allowsRapidTaps
          style={styles.button}
          onPress={withTouch(() => playback.changeRate(RATES[(RATES.indexOf(rate) + 1) % RATES.length] ?? 1))}
        >
          <Text style={styles.rate}>{rate}x</Text>
        </CustomPressable>
        <IconButton
          icon={isFullScreen ? 'full_screen_exit' : 'full_screen'}
          label={isFullScreen ? '退出全屏' : '全屏'}
          size={sizes.BigMoreIcon}
          color={colors.WHITE}
          style={styles.button}
          onPress={withTouch(() => changeFullScreen(!isFullScreen))}
        />
      </View>
    </View>
  );
}

/**
 * `hidden` only makes the bar transparent. It stays mounted, so that focus can still reach its
 * buttons, while `pointerEvents` keeps touches from pressing a button that can't be seen.
 */
const styles = StyleSheet.create({
  box: { flex: 1, backgroundColor: colors.BLACK, overflow: 'hidden' },
  // Browsers don't stretch a video by `absoluteFill`.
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
