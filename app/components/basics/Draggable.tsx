import { type ReactNode, useRef, useState } from 'react';
import {
  type GestureResponderEvent,
  Platform,
  type PointerEvent,
  type StyleProp,
  StyleSheet,
  View,
  type ViewStyle,
} from 'react-native';

type DraggableProps = {
  /** where it floats at first */
  left: number;
  top: number;
  minX: number;
  maxX: number;
  minY: number;
  maxY: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** Less is a tap that trembled. */
const DRAG = 6;

/** Others that come down meanwhile change nothing. */
const fingerOf = ({ nativeEvent }: GestureResponderEvent) => nativeEvent.touches[0] ?? nativeEvent;

const within = (value: number, min: number, max: number) => Math.max(min, Math.min(max, value));

/** A browser would take the end of a drag for a click on what was dragged. */
function ignoreClick() {
  if (Platform.OS !== 'web') return;
  const ignore = (event: Event) => event.stopPropagation();
  window.addEventListener('click', ignore, true);
  setTimeout(() => window.removeEventListener('click', ignore, true));
}

/** Over a web page, a browser would tell that page where the mouse goes. */
const keepMouse = ({ target, nativeEvent }: PointerEvent) => {
  if (Platform.OS === 'web') (target as unknown as Element).setPointerCapture(nativeEvent.pointerId);
};

/** Floats over the page, and goes where the user drags it. What it holds still takes taps. */
export function Draggable({ left, top, minX, maxX, minY, maxY, style, children }: DraggableProps) {
  const [spot, setSpot] = useState({ x: left, y: top });
  // The bounds change when the device is turned.
  const x = within(spot.x, minX, maxX);
  const y = within(spot.y, minY, maxY);

  /** from the finger to the corner */
  const grip = useRef({ x: 0, y: 0 });
  const take = (event: GestureResponderEvent) => {
    const { pageX, pageY } = fingerOf(event);
    grip.current = { x: x - pageX, y: y - pageY };
    return false;
  };
  const target = (event: GestureResponderEvent) => {
    const { pageX, pageY } = fingerOf(event);
    return { x: pageX + grip.current.x, y: pageY + grip.current.y };
  };
  const isDrag = (event: GestureResponderEvent) => {
    const to = target(event);
    return Math.hypot(to.x - x, to.y - y) >= DRAG;
  };
  const move = (event: GestureResponderEvent) => {
    const to = target(event);
    setSpot({ x: within(to.x, minX, maxX), y: within(to.y, minY, maxY) });
  };

  return (
    <View
      style={[styles.floating, { left: x, top: y }, style]}
      onPointerDown={keepMouse}
      onStartShouldSetResponderCapture={take}
      onMoveShouldSetResponderCapture={isDrag}
      onResponderMove={move}
      onResponderRelease={ignoreClick}
    >
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  // A browser would scroll the page instead, or select its texts.
  floating: { position: 'absolute', zIndex: 10, touchAction: 'none', userSelect: 'none' } as ViewStyle,
});
