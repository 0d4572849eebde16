/*
 * Edits a duration through three selects, one per unit. It keeps no state: the parts are derived
 * from `time` on each render, and each choice is reported to the parent as a new total in seconds.
 */
import { StyleSheet } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { CustomSelect } from '#/components';
import { arrPickerIndex, convertSecondsToTime, convertTimeToSeconds, type TimeParts } from '#/domain/timing';
import { TimeLine } from './Time';

/**
 * Built once, as the options are the same for every render.
 */
const choices = { hours: arrPickerIndex(12), minutes: arrPickerIndex(60), seconds: arrPickerIndex(60) };

type ChooseTimeProps = { time: number; onChange: (time: number) => void };

/** Lets the user choose a duration, in seconds. */
export function ChooseTime({ time, onChange }: ChooseTimeProps) {
  const parts = convertSecondsToTime(time);
  return (
    <TimeLine>
      {(part, name) => (
        <CustomSelect
          title={name}
          data={choices[part]}
          value={parts[part]}
          onValueChange={(value) => {
            // Replaces one part and keeps the other two. With 30 seconds set, choosing 5 minutes
            // gives 5 minutes and 30 seconds, reported as 330.
            const next: TimeParts = { ...parts, [part]: value };
            onChange(convertTimeToSeconds(`${next.hours}:${next.minutes}:${next.seconds}`));
          }}
          fontSize={44}
          color={colors.WHITE}
          width="100%"
          height={72}
          hideIcon
          borderWidth={0}
          style={styles.column}
        />
      )}
    </TimeLine>
  );
}

const styles = StyleSheet.create({ column: { borderRadius: sizes.MiddleRadius, backgroundColor: colors.DARKBLUE } });
