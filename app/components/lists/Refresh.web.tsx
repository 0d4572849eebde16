/*
 * Follows the finger while the scroll view stands at its top and opens a gap with a spinner above
 * the content. A touch start decides whether the gesture counts, moves set the gap, and the end
 * calls `onRefresh` if the gap is wide enough, then closes it.
 */
import { type ReactNode, useRef, useState } from 'react';
import { ActivityIndicator, type GestureResponderEvent, type StyleProp, View, type ViewStyle } from 'react-native';
import { colors } from '#/assets/theme';

type RefreshProps = { refreshing: boolean; onRefresh?: () => void; style?: StyleProp<ViewStyle>; children?: ReactNode };

const TRIGGER_DISTANCE = 50;

/** Pull-to-refresh for browsers, which have none of their own. A scroll view passes itself as `children`. */
export function Refresh({ refreshing, onRefresh, style, children }: RefreshProps) {
  const box = useRef<View>(null);
  const startY = useRef<number | null>(null);
  const [pull, setPull] = useState(0);
  const touchY = (event: GestureResponderEvent) => event.nativeEvent.touches[0]?.pageY ?? 0;
  const end = () => {
    if (pull >= TRIGGER_DISTANCE && !refreshing) onRefresh?.();
    setPull(0);
    startY.current = null;
  };
  // During a refresh the gap stays 50 high, whatever the finger does.
  const height = refreshing ? TRIGGER_DISTANCE : pull;
  return (
    <View
      ref={box}
      style={[style, { overscrollBehaviorY: 'contain' } as ViewStyle]}
      onTouchStart={(event) => {
        // The scroll view has to be the last child, after the spinner's box; anything rendered
        // below it would be measured instead.
        const scroller = (box.current as unknown as HTMLElement).lastElementChild;
        startY.current = scroller && scroller.scrollTop <= 0 ? touchY(event) : null;
      }}
      onTouchMove={(event) => {
        // The gap grows at half the finger's speed: 100 px of travel reach the trigger at 50, and
        // 160 px the limit of 80.
        if (startY.current !== null) setPull(Math.min(80, Math.max(0, (touchY(event) - startY.current) / 2)));
      }}
      onTouchEnd={end}
      onTouchCancel={end}
    >
      <View style={{ height, overflow: 'hidden', justifyContent: 'center' }}>
        {height > 0 && <ActivityIndicator color={colors.BLUE} />}
      </View>
      {children}
    </View>
  );
}
