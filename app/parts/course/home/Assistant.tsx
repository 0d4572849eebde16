import { StyleSheet } from 'react-native';
import { colors } from '#/assets/theme';
import { CustomImage, CustomPressable, Draggable, useAppSize } from '#/components';
import { robot_point } from '#/domain/points';
import { push } from '#/session/navigation';

const SIZE = 40;

/** Leads to the assistant, from wherever the user has dragged it to. `above` keeps it clear of the page's bar. */
export function Assistant({ above }: { above: number }) {
  const { width, height } = useAppSize();
  const right = width - SIZE - 20;
  const lowest = height - above;
  return (
    <Draggable left={right} top={lowest} minX={20} maxX={right} minY={50} maxY={lowest} style={styles.button}>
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
  // A mouse would drag the picture alone.
  picture: { pointerEvents: 'none', width: SIZE, height: SIZE },
});
