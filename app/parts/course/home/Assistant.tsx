import { StyleSheet } from 'react-native';
import { colors } from '#/assets/theme';
import { CustomImage, CustomPressable, Draggable, useAppSize } from '#/components';
import { robot_point } from '#/domain/trackingPoints';
import { push } from '#/session/navigation';

const SIZE = 40;

/** A draggable button that opens the assistant. `above` is its distance from the bottom, for the page's bar. */
export function Assistant({ bottomMargin }: { bottomMargin: number }) {
  const { width, height } = useAppSize();
  const right = width - SIZE - 20;
  const maxTop = height - bottomMargin;
  return (
    <Draggable left={right} top={maxTop} minX={20} maxX={right} minY={50} maxY={maxTop} style={styles.button}>
      <CustomPressable
        hitSlop={2}
        aria-label="Orvia助手"
        onPress={() => push('robotWeb', { title: 'Orvia助手', point: robot_point() })}
      >
        <CustomImage source={require('#/assets/img/robot_default.svg')} style={styles.picture} />
      </CustomPressable>
    </Draggable>
  );
}

const styles = StyleSheet.create({
  button: {
    width: SIZE,
    height: SIZE,
    borderRadius: SIZE / 2,
    backgroundColor: colors.WHITE,
    boxShadow: '0 2px 6px rgba(0, 0, 0, 0.2)',
  },
  // Else a mouse would drag only the picture.
  picture: { pointerEvents: 'none', width: SIZE, height: SIZE },
});
