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
  /** initial position */
  left: number;
  top: number;
  minX: number;
  maxX: number;
  minY: number;
  maxY: number;
  style?: StyleProp<ViewStyle>;
  children?: ReactNode;
};

/** A shorter movement still counts as a tap. */
const MIN_DRAG_DISTANCE = 6;

/** Only the first finger counts. */
const firstTouch = ({ nativeEvent }: GestureResponderEvent) => nativeEvent.touches[0] ?? nativeEvent;

const clamp = (value: number, min: number, max: number) => Math.max(min, Math.min(max, value));

/** Browsers fire a click on the dragged element at the end of a drag. */
function ignoreClick() {
  if (Platform.OS !== 'web') return;
  const ignore = (event: Event) => event.stopPropagation();
  window.addEventListener('click', ignore, true);
  setTimeout(() => window.removeEventListener('click', ignore, true));
}

/** Without pointer capture, a web page below would receive the mouse events. */
const capturePointer = ({ target, nativeEvent }: PointerEvent) => {
  if (Platform.OS === 'web') (target as unknown as Element).setPointerCapture(nativeEvent.pointerId);
};

/** Floats over the page and can be dragged. Its children still receive taps. */
export function Draggable({ left, top, minX, maxX, minY, maxY, style, children }: DraggableProps) {
  const [position, setPosition] = useState({ x: left, y: top });
  // The bounds change when the device is turned.
  const x = clamp(position.x, minX, maxX);
  const y = clamp(position.y, minY, maxY);

  /** offset from the finger to the corner */
  const grabOffset = useRef({ x: 0, y: 0 });
  const startDrag = (event: GestureResponderEvent) => {
    const { pageX, pageY } = firstTouch(event);
    grabOffset.current = { x: x - pageX, y: y - pageY };
    return false;
  };
  const positionAt = (event: GestureResponderEvent) => {
    const { pageX, pageY } = firstTouch(event);
    return { x: pageX + grabOffset.current.x, y: pageY + grabOffset.current.y };
  };
  const isDrag = (event: GestureResponderEvent) => {
    const next = positionAt(event);
    return Math.hypot(next.x - x, next.y - y) >= MIN_DRAG_DISTANCE;
  };
  const move = (event: GestureResponderEvent) => {
    const next = positionAt(event);
    setPosition({ x: clamp(next.x, minX, maxX), y: clamp(next.y, minY, maxY) });
  };

  return (
    <View
      style={[styles.floating, { left: x, top: y }, style]}
      onPointerDown={capturePointer}
      onStartShouldSetResponderCapture={startDrag}
      onMoveShouldSetResponderCapture={isDrag}
      onResponderMove={move}
      onResponderRelease={ignoreClick}
    >
      {children}
    </View>
  );
}

const styles = StyleSheet.create({
  // Else browsers would scroll the page or select its text.
  floating: { position: 'absolute', zIndex: 10, touchAction: 'none', userSelect: 'none' } as ViewStyle,
});
