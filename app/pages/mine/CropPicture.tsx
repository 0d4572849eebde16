/*
 * Keeps the chosen square in the picture's own pixels and draws the picture so that this square
 * exactly fills the frame. Gestures and zoom buttons change nothing but the square, and the
 * position and size on the screen are derived from it. The picture has to be measured first: until
 * then there is no square, a spinner takes the frame's place and choosing is disabled. The square
 * goes to cropPicture as it is, with no conversion from screen units.
 */
import { useEffect, useRef, useState } from 'react';
import { type GestureResponderEvent, StyleSheet, View, type ViewStyle } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  BUTTON_TYPE,
  Button,
  CustomFastImage,
  IconButton,
  Layer,
  LoadingView,
  MainTitle,
  useAppSize,
  useSubmit,
} from '#/components';
import { largestSquare, moveCrop, type Square, zoomCrop } from '#/domain/crop';
import { toast_fail } from '#/feedback/toast';
import { t } from '#/i18n/t';
import { cropPicture, measurePicture } from '#/platform/crop';
import type { PickedFile } from '#/platform/picker';

/** Width and height of the cropped picture, in pixels. */
const OUTPUT_SIZE = 300;
/**
 * Factor of one press: the plus button zooms by 1.25 and the minus button by 1 / 1.25 = 0.8, its
 * exact inverse.
 */
const ZOOM_STEP = 1.25;

type Finger = { pageX: number; pageY: number };
const distance = (one: Finger, two: Finger) => Math.hypot(one.pageX - two.pageX, one.pageY - two.pageY);

type CropPictureProps = { picture: PickedFile; onCancel: () => void; onChoose: (cropped: PickedFile) => void };

/** Lets the user choose a square of a picture by moving and zooming it. */
export function CropPicture({ picture, onCancel, onChoose }: CropPictureProps) {
  const [size, setSize] = useState({ width: 0, height: 0 });
  const [square, setSquare] = useState<Square>();
  const { busy, submit } = useSubmit();
  const app = useAppSize();
  // Leaves 200 points of the height for the title and the buttons. An app of 390 × 844 gets a
  // frame of 390, one of 800 × 500 a frame of 300.
  const frame = Math.min(app.width, app.height - 200);

  // Serves a failed measuring as well as a failed cropping; in both cases the user is back where
  // the picture was picked up.
  const fail = () => {
    toast_fail('无法打开此图片');
    onCancel();
  };
  // biome-ignore lint/correctness/useExhaustiveDependencies: each picture is measured once
  useEffect(() => {
    measurePicture(picture.uri).then((measured) => {
      setSize(measured);
      setSquare(largestSquare(measured));
    }, fail);
  }, [picture.uri]);

  // Where the fingers were at the last touch event. A ref is enough, as the positions are only
  // compared and never drawn.
  const fingers = useRef<Finger[]>([]);
  const trackFingers = ({ nativeEvent }: GestureResponderEvent) => {
    // Further fingers are ignored, so a third one doesn't disturb a zoom.
    fingers.current = nativeEvent.touches.slice(0, 2);
  };
  // Turns each event into a change since the previous one. The old positions must be taken out
  // before trackFingers overwrites them, or old and new would be equal and nothing would move.
  const move = (event: GestureResponderEvent) => {
    const [oneBefore, twoBefore] = fingers.current;
    trackFingers(event);
    const [one, two] = fingers.current;
    // When a second finger comes or goes, the event only stores the new positions, because one
    // finger can't be compared with two.
    if (!one || !oneBefore || Boolean(two) !== Boolean(twoBefore)) return;
    setSquare((current) => {
      if (!current) return;
      // Fingers that go from 100 to 125 points apart zoom by 1.25, as much as a press on the plus
      // button.
      if (two && twoBefore) return zoomCrop(current, distance(one, two) / distance(oneBefore, twoBefore), size);
      // A square of 900 pixels in a frame of 300 points gives 3, so a drag of 10 points counts as
      // 30 pixels and the picture keeps up with the finger at each zoom.
      const pixelsPerPoint = current.side / frame;
      return moveCrop(
        current,
        (one.pageX - oneBefore.pageX) * pixelsPerPoint,
        (one.pageY - oneBefore.pageY) * pixelsPerPoint,
        size,
      );
    });
  };
  // Without a square there is nothing to zoom yet, and a press leaves it undefined.
  const zoom = (by: number) => setSquare((current) => current && zoomCrop(current, by, size));
  const choose = (chosen: Square) => submit(() => cropPicture(picture, chosen, OUTPUT_SIZE).then(onChoose, fail));

  // Points per pixel, the inverse of pixelsPerPoint. With a frame of 300 and a side of 900 it is
  // 1/3: a picture of 1200 × 900 is drawn at 400 × 300, and a square at x = 150 puts its left edge
  // at -50.
  const scale = square ? frame / square.side : 0;
  return (
    <Layer open place="free" onClose={onCancel} label={text('toolbar')}>
      <View style={styles.ground}>
        <MainTitle title={text('toolbar')} style={styles.title} />
        {square ? (
          <View
            style={[styles.frame, { width: frame, height: frame }]}
            onStartShouldSetResponder={() => true}
            onResponderGrant={trackFingers}
            onResponderMove={move}
          >
            <CustomFastImage
              uri={picture.uri}
              pointerEvents="none"
              accessibilityLabel="图片"
              style={{
                position: 'absolute',
                left: -square.x * scale,
                top: -square.y * scale,
                width: size.width * scale,
                height: size.height * scale,
              }}
            />
          </View>
        ) : (
          <LoadingView />
        )}
        <View style={styles.zoom}>
          <IconButton
            icon="minus"
            label="缩小"
            color={colors.WHITE}
            style={styles.step}
            allowsRapidTaps
            onPress={() => zoom(1 / ZOOM_STEP)}
          />
          <IconButton
            icon="add"
            label="放大"
            color={colors.WHITE}
            style={styles.step}
            allowsRapidTaps
            onPress={() => zoom(ZOOM_STEP)}
          />
        </View>
        <View style={styles.buttons}>
          <Button text={text('cancel')} type={BUTTON_TYPE.WHITE} ghost style={styles.button} onPress={onCancel} />
          <Button
            text={text('choose')}
            busy={busy}
            disabled={!square}
            style={styles.button}
            onPress={() => square && choose(square)}
          />
        </View>
      </View>
    </Layer>
  );
}

const text = (name: 'cancel' | 'choose' | 'toolbar') =>
  t(`mine:sub_page.user_edit.sub_page.avatar_update.handle_open_picker.${name}`);

const styles = StyleSheet.create({
  ground: { ...baseStyles.column_hc_vc, flex: 1, gap: 16, backgroundColor: colors.BLACK },
  title: { color: colors.WHITE },
  // Otherwise a browser would scroll or zoom the whole page.
  frame: { overflow: 'hidden', borderWidth: 1, borderColor: colors.WHITE, touchAction: 'none' } as ViewStyle,
  zoom: { flexDirection: 'row', gap: 24 },
  step: { ...baseStyles.row_hc_vc, width: sizes.Touch, height: sizes.Touch },
  buttons: { alignSelf: 'stretch', flexDirection: 'row', gap: 12, paddingHorizontal: 24 },
  button: { flex: 1, height: 44 },
});
