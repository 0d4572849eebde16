import { type ReactNode, type Ref, useImperativeHandle, useRef, useState } from 'react';
import { type GestureResponderEvent, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { CustomPressable } from '../basics/CustomPressable';
import { AppIcon } from './AppIcon';
import { CustomFastImage } from './CustomFastImage';
import { distance, drag, fit, type Placement, type Point, quarterTurn, type Size, zoom } from './geometry';

type CustomPreviewImageProps = {
  source_url?: string;
  /** the box into which the picture is fitted */
  width?: number;
  height?: number;
  style?: StyleProp<ViewStyle>;
  canRotate?: boolean;
  canZoom?: boolean;
  /** told when fingers begin to move the picture, and when the last one has left it */
  onHandleTouch?: (active: boolean) => void;
  onRotateChange?: (angle: number) => void;
  /** The picture can't be loaded. */
  onError?: () => void;
  /** drawn on the picture, moving with it */
  children?: ReactNode;
  ref?: Ref<CustomPreviewImageRef>;
};
export type CustomPreviewImageRef = {
  /** Brings the picture back to its place; unless it keeps its angle, after a quarter turn. */
  rotate(keepAngle?: boolean): void;
};

type Finger = Point & { id: string };
/** Points of the page: the fingers as they were last, the box's corner, and the middle between two fingers at first. */
type Gesture = { fingers: Finger[]; corner: Point; about?: Point };
const fingersOf = ({ nativeEvent }: GestureResponderEvent): Finger[] =>
  nativeEvent.touches.slice(0, 2).map(({ identifier, pageX, pageY }) => ({ id: identifier, x: pageX, y: pageY }));

/** One picture on a black ground, to be moved, pinched and turned. */
export function CustomPreviewImage({
  source_url,
  width = 300,
  height = 300,
  style,
  canRotate = true,
  canZoom = true,
  onHandleTouch,
  onRotateChange,
  onError,
  children,
  ref,
}: CustomPreviewImageProps) {
  const box = useRef<View>(null);
  const gesture = useRef<Gesture>({ fingers: [], corner: { x: 0, y: 0 } });
  const [picture, setPicture] = useState<Size>({ width, height });
  const [angle, setAngle] = useState(0);
  const [moved, setMoved] = useState<Placement>();
  const fitted = fit(picture, { width, height }, angle);
  const { left, top, scale, ...size } = moved ?? fitted;

  const rotate = (keepAngle = true) => {
    setMoved(undefined);
    if (!keepAngle) setAngle(quarterTurn(angle));
    onRotateChange?.(angle);
  };
  useImperativeHandle(ref, () => ({ rotate }));

  const grant = (event: GestureResponderEvent) => {
    onHandleTouch?.(true);
    gesture.current = { ...gesture.current, fingers: fingersOf(event), about: undefined };
    box.current?.measure((_x, _y, _width, _height, x, y) => {
      gesture.current.corner = { x, y };
    });
  };
  const move = (event: GestureResponderEvent) => {
    const { fingers, corner, about } = gesture.current;
    const [one, two] = fingersOf(event);
    const [oneBefore, twoBefore] = fingers;
    if (!one) return;
    gesture.current.fingers = two ? [one, two] : [one];
    const goesOn = one.id === oneBefore?.id && two?.id === twoBefore?.id;
    if (goesOn && two && twoBefore && about) {
      const point = { x: about.x - corner.x, y: about.y - corner.y };
      const by = distance(one, two) / distance(oneBefore, twoBefore);
      setMoved((place = fitted) => zoom(place, point, by));
    } else if (goesOn && !two) {
      setMoved((place = fitted) => drag(place, oneBefore, one));
    } else {
      gesture.current.about = two && { x: (one.x + two.x) / 2, y: (one.y + two.y) / 2 };
    }
  };
  const lift = () => setMoved((place) => (place && place.scale < 1 ? undefined : place));
  const release = () => {
    onHandleTouch?.(false);
    gesture.current.fingers = [];
  };

  const transform = [...(canRotate ? [{ rotate: `${angle}deg` }] : []), ...(canZoom ? [{ scale }] : [])];
  return (
    <View ref={box} style={[styles.ground, { width, height }, style]}>
      <View
        style={[styles.layer, { left, top, ...size, transform }]}
        onMoveShouldSetResponderCapture={() => true}
        onResponderGrant={grant}
        onResponderMove={move}
        onResponderEnd={lift}
        onResponderRelease={release}
        onResponderTerminate={release}
      >
        <CustomFastImage
          uri={source_url}
          style={StyleSheet.absoluteFill}
          pointerEvents="none"
          // Keeps the picture sharp when it is enlarged.
          allowDownscaling={false}
          onLoad={({ source }) => setPicture({ width: source.width, height: source.height })}
          onError={onError}
          accessibilityLabel="图片"
        />
        {children}
      </View>
      <CustomPressable repeats style={styles.rotate} onPress={() => rotate(false)} aria-label="旋转">
        <AppIcon.rotate size={sizes.MiddleIcon} color={colors.WHITE} />
      </CustomPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  ground: { backgroundColor: colors.BLACK, overflow: 'hidden' },
  // A browser would scroll or enlarge the whole page instead.
  layer: { position: 'absolute', touchAction: 'none', userSelect: 'none' } as ViewStyle,
  rotate: {
    ...baseStyles.column_hc_vc,
    position: 'absolute',
    left: 20,
    bottom: 40,
    width: 40,
    height: 40,
    borderRadius: 20,
    backgroundColor: colors.BLUE,
  },
});
