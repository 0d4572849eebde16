import { type ReactNode, useRef, useState } from 'react';
import { Platform, type StyleProp, View, type ViewStyle } from 'react-native';
import { Gesture, GestureDetector } from 'react-native-gesture-handler';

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

const within = (value: number, min: number, max: number) => Math.max(min, Math.min(max, value));

/** A browser would take the end of a drag for a click on what was dragged. */
function ignoreClick() {
  if (Platform.OS !== 'web') return;
  const ignore = (event: Event) => event.stopPropagation();
  window.addEventListener('click', ignore, true);
  setTimeout(() => window.removeEventListener('click', ignore, true));
}

/** Floats over the page, and goes where the user drags it. What it holds still takes taps. */
export function Draggable({ left, top, minX, maxX, minY, maxY, style, children }: DraggableProps) {
  const [spot, setSpot] = useState({ x: left, y: top });
  const start = useRef(spot);
  // The bounds change when the device is turned.
  const x = within(spot.x, minX, maxX);
  const y = within(spot.y, minY, maxY);
  const pan = Gesture.Pan()
    .runOnJS(true)
    .minDistance(6)
    .onStart(() => {
      start.current = { x, y };
    })
    .onUpdate(({ translationX, translationY }) =>
      setSpot({
        x: within(start.current.x + translationX, minX, maxX),
        y: within(start.current.y + translationY, minY, maxY),
      }),
    )
    .onEnd(ignoreClick);
  return (
    <GestureDetector gesture={pan}>
      <View collapsable={false} style={[{ position: 'absolute', left: x, top: y, zIndex: 10 }, style]}>
        {children}
      </View>
    </GestureDetector>
  );
}
