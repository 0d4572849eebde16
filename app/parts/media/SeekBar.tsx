import Slider from '@react-native-community/slider';
import { useState } from 'react';
import { Platform, type StyleProp, type ViewStyle } from 'react-native';
import { colors } from '#/assets/theme';
import { transRushTime } from '#/domain/dates';

type SeekBarProps = {
  /** seconds */
  at: number;
  duration: number;
  disabled?: boolean;
  /** behind what is still to come */
  trackColor?: string;
  onSeek: (seconds: number) => void;
  style?: StyleProp<ViewStyle>;
};

const STEP = 5;
const steps: Partial<Record<string, number>> = { ArrowLeft: -STEP, ArrowRight: STEP };

/** Shows how far a film or sound is, and takes the user to another place in it. */
export function SeekBar({ at, duration, disabled, trackColor = colors.LimitGRAY, onSeek, style }: SeekBarProps) {
  // Under the finger it doesn't follow the film.
  const [held, setHeld] = useState<number>();
  const byKeys = {
    tabIndex: disabled ? (-1 as const) : (0 as const),
    onKeyDown: (event: { key: string; preventDefault(): void }) => {
      const step = steps[event.key];
      if (!step || disabled) return;
      event.preventDefault();
      onSeek(Math.max(0, Math.min(duration, at + step)));
    },
  };
  return (
    <Slider
      aria-label="播放进度"
      aria-valuetext={transRushTime(held ?? at)}
      minimumValue={0}
      // Without a length there is no bar to draw.
      maximumValue={duration || 1}
      value={held ?? at}
      disabled={disabled}
      minimumTrackTintColor={colors.BLUE}
      maximumTrackTintColor={trackColor}
      thumbTintColor={colors.BLUE}
      onSlidingStart={setHeld}
      onValueChange={setHeld}
      onSlidingComplete={(seconds) => {
        setHeld(undefined);
        onSeek(seconds);
      }}
      style={style}
      {...(Platform.OS === 'web' && byKeys)}
    />
  );
}
