import type { ReactNode } from 'react';
import { StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { browserOnly } from '#/components';
import { convertSecondsToTime, type TimeParts } from '#/domain/timing';

const UNITS: { part: keyof TimeParts; name: string }[] = [
  { part: 'hours', name: '小时' },
  { part: 'minutes', name: '分钟' },
  { part: 'seconds', name: '秒' },
];

type TimeLineProps = { children: (part: keyof TimeParts, name: string) => ReactNode };

/** Hours, minutes and seconds beside each other, each with its unit. */
export const TimeLine = ({ children }: TimeLineProps) => (
  <View style={styles.line}>
    {UNITS.map(({ part, name }) => (
      <View key={part} style={styles.part}>
        {children(part, name)}
        <Text style={styles.unit}>{name}</Text>
      </View>
    ))}
  </View>
);

export function Time({ time }: { time: number }) {
  const parts = convertSecondsToTime(time);
  return (
    <TimeLine>
      {(part) => (
        <Text style={styles.number} adjustsFontSizeToFit numberOfLines={1}>
          {parts[part]}
        </Text>
      )}
    </TimeLine>
  );
}

const styles = StyleSheet.create({
  line: { ...baseStyles.row_hc_vc, gap: 12, height: 160, paddingHorizontal: sizes.WarpRowDistance },
  part: { ...baseStyles.column_hc, flex: 1, gap: 8 },
  // Digits of the same width, so that the time doesn't move while it runs.
  number: {
    fontSize: 60,
    lineHeight: 72,
    fontWeight: 'bold',
    fontVariant: ['tabular-nums'],
    color: colors.WHITE,
    // Ignores larger text sizes of the browser: the digits are large already, and would not fit.
    ...browserOnly({ WebkitTextSizeAdjust: 'none' }),
  },
  unit: { fontSize: sizes.MainTitleFont, color: colors.LimitGRAY },
});
