/*
 * Shows two messages at a time in an endless cycle: fade in, stay, fade out, pause, then move on
 * by two while nothing is visible. The animation runs apart from rendering, and `position` is what
 * it changes in the component.
 */
import { useEffect, useRef, useState } from 'react';
import { Animated, Platform, StyleSheet, View } from 'react-native';
import { baseStyles } from '#/assets/theme';
import { Title } from '../basics/Text';

type ScrollVerticalViewProps = {
  messages?: string[];
  /** how long two notices stay, the pause after them, and the length of a fade, in milliseconds */
  show?: number;
  hidden?: number;
  duration?: number;
};

/** Fades notices in and out, two at a time. */
export function ScrollVerticalView({
  messages = [],
  show = 2000,
  hidden = 100,
  duration = 600,
}: ScrollVerticalViewProps) {
  const opacity = useRef(new Animated.Value(0)).current;
  const [position, setPosition] = useState(0);
  // Lets the running cycle read the newest length, so that new messages don't restart the
  // animation.
  const count = useRef(messages.length);
  useEffect(() => {
    count.current = messages.length;
  }, [messages]);

  useEffect(() => {
    const fade = (toValue: number) =>
      Animated.timing(opacity, { toValue, duration, useNativeDriver: Platform.OS !== 'web' });
    const cycle = Animated.sequence([fade(1), Animated.delay(show), fade(0), Animated.delay(hidden)]);
    const run = () =>
      cycle.start(({ finished }) => {
        // Stopping the cycle also calls this, with `finished` false; without the check it would
        // start again after unmounting.
        if (!finished) return;
        // Five messages give positions 0, 2, 4 and then 0 again; at 4 the second line has no
        // message. With two or fewer, the position stays 0.
        setPosition((now) => (now + 2 >= count.current ? 0 : now + 2));
        cycle.reset();
        run();
      });
    run();
    return () => cycle.stop();
  }, [opacity, show, hidden, duration]);

  return (
    <View style={baseStyles.row_vc}>
      <View style={styles.box}>
        <Title title="xx" style={styles.letters} />
        <Title title="xx" style={styles.letters} />
      </View>
      <Animated.View style={[styles.lines, { opacity }]}>
        {[position, position + 1].map((index) => (
          <Title key={index} title={`· ${messages[index] ?? ''}`} numberOfLines={1} style={styles.line} />
        ))}
      </Animated.View>
    </View>
  );
}

const styles = StyleSheet.create({
  box: { ...baseStyles.column_hc_vc, width: 48, height: 48, borderWidth: 1 },
  letters: { fontSize: 14, lineHeight: 18 },
  lines: { flex: 1, marginHorizontal: 10 },
  line: { lineHeight: 30 },
});
