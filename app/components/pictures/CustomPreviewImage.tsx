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
  /** called with true when a gesture starts, and with false when it ends */
  onHandleTouch?: (active: boolean) => void;
  onRotateChange?: (angle: number) => void;
  /** The picture could not be loaded. */
  onError?: () => void;
  /** drawn on the picture, moving with it */
  children?: ReactNode;
  ref?: Ref<CustomPreviewImageRef>;
};
export type CustomPreviewImageRef = {
  /** Resets position and zoom. With `keepAngle` false, it also rotates the picture by a quarter turn. */
  rotate(keepAngle?: boolean): void;
};

type Finger = Point & { id: string };
/**
 * In page coordinates: the last position of the fingers, the box's corner, and the point between two fingers when they
 * came down.
 */
type Gesture = { fingers: Finger[]; corner: Point; center?: Point };
const touchesOf = ({ nativeEvent }: GestureResponderEvent): Finger[] =>
  nativeEvent.touches.slice(0, 2).map(({ identifier, pageX, pageY }) => ({ id: identifier, x: pageX, y: pageY }));

/** A picture on black that can be dragged, zoomed and rotated. */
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
  const [placement, setPlacement] = useState<Placement>();
  const fitted = fit(picture, { width, height }, angle);
  const { left, top, scale, ...size } = placement ?? fitted;

  const rotate = (keepAngle = true) => {
    setPlacement(undefined);
    if (!keepAngle) setAngle(quarterTurn(angle));
    onRotateChange?.(angle);
  };
  useImperativeHandle(ref, () => ({ rotate }));

  const startGesture = (event: GestureResponderEvent) => {
    onHandleTouch?.(true);
    gesture.current = { ...gesture.current, fingers: touchesOf(event), center: undefined };
    box.current?.measure((_x, _y, _width, _height, x, y) => {
      gesture.current.corner = { x, y };
    });
  };
  const move = (event: GestureResponderEvent) => {
    const { fingers, corner, center } = gesture.current;
    const [one, two] = touchesOf(event);
    const [previousOne, previousTwo] = fingers;
    if (!one) return;
    gesture.current.fingers = two ? [one, two] : [one];
    const isSameGesture = one.id === previousOne?.id && two?.id === previousTwo?.id;
    if (isSameGesture && two && previousTwo && center) {
      const point = { x: center.x - corner.x, y: center.y - corner.y };
      const factor = distance(one, two) / distance(previousOne, previousTwo);
      setPlacement((current = fitted) => zoom(current, point, factor));
    } else if (isSameGesture && !two) {
      setPlacement((current = fitted) => drag(current, previousOne, one));
    } else {
      gesture.current.center = two && { x: (one.x + two.x) / 2, y: (one.y + two.y) / 2 };
    }
  };
  const endTouch = () => setPlacement((current) => (current && current.scale < 1 ? undefined : current));
  const endGesture = () => {
    onHandleTouch?.(false);
    gesture.current.fingers = [];
  };

  const transform = [...(canRotate ? [{ rotate: `${angle}deg` }] : []), ...(canZoom ? [{ scale }] : [])];
  return (
    <View ref={box} style={[styles.ground, { width, height }, style]}>
      <View
        style={[styles.layer, { left, top, ...size, transform }]}
        onMoveShouldSetResponderCapture={() => true}
        onResponderGrant={startGesture}
        onResponderMove={move}
        onResponderEnd={endTouch}
        onResponderRelease={endGesture}
        onResponderTerminate={endGesture}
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
      <CustomPressable allowsRapidTaps style={styles.rotate} onPress={() => rotate(false)} aria-label="旋转">
        <AppIcon.rotate size={sizes.MiddleIcon} color={colors.WHITE} />
      </CustomPressable>
    </View>
  );
}

const styles = StyleSheet.create({
  ground: { backgroundColor: colors.BLACK, overflow: 'hidden' },
  // Else browsers would scroll or zoom the whole page.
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
