import Slider from '@react-native-community/slider';
import { useState } from 'react';
import { Platform, type StyleProp, type ViewStyle } from 'react-native';
import { colors } from '#/assets/theme';
import { transRushTime } from '#/domain/dates';

type SeekBarProps = {
  /** seconds */
  position: number;
  duration: number;
  disabled?: boolean;
  /** colour of the part that hasn't been played */
  trackColor?: string;
  onSeek: (seconds: number) => void;
  style?: StyleProp<ViewStyle>;
};

const STEP_SECONDS = 5;
const keySteps: Partial<Record<string, number>> = { ArrowLeft: -STEP_SECONDS, ArrowRight: STEP_SECONDS };

/** Shows the position in a video or sound, and lets the user change it. */
export function SeekBar({ position, duration, disabled, trackColor = colors.LimitGRAY, onSeek, style }: SeekBarProps) {
  // While the user drags the thumb, it doesn't follow the playback.
  const [draggedTo, setDraggedTo] = useState<number>();
  const keyboardProps = {
    tabIndex: disabled ? (-1 as const) : (0 as const),
    onKeyDown: (event: { key: string; preventDefault(): void }) => {
      const step = keySteps[event.key];
      if (!step || disabled) return;
      event.preventDefault();
      onSeek(Math.max(0, Math.min(duration, position + step)));
    },
  };
  return (
    <Slider
      aria-label="播放进度"
      aria-valuetext={transRushTime(draggedTo ?? position)}
      minimumValue={0}
      // Without a length there is no bar to draw.
      maximumValue={duration || 1}
      value={draggedTo ?? position}
      disabled={disabled}
      minimumTrackTintColor={colors.BLUE}
      maximumTrackTintColor={trackColor}
      thumbTintColor={colors.BLUE}
      onSlidingStart={setDraggedTo}
      onValueChange={setDraggedTo}
      onSlidingComplete={(seconds) => {
        setDraggedTo(undefined);
        onSeek(seconds);
      }}
      style={style}
      {...(Platform.OS === 'web' && keyboardProps)}
    />
  );
}
