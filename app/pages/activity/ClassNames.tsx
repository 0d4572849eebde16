import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { colors, sizes } from '#/assets/theme';
import { Desc, Popover } from '#/components';
import { getCourseClassNames } from '#/domain/classroomPeople';
import type { RootState } from '#/state';

export const useClassNames = (class_ids: string[]) =>
  getCourseClassNames(
    class_ids,
    useSelector(({ home }: RootState) => home.courseClassList),
  );

/** The teaching classes that take part in an activity. */
export function ClassNames({ class_ids }: { class_ids: string[] }) {
  const names = useClassNames(class_ids);
  return (
    <View style={styles.names}>
      <Popover text={names} hitSlop={{ top: 8, bottom: 14 }}>
        <Desc text={names} numberOfLines={1} style={styles.name} />
      </Popover>
    </View>
  );
}

const styles = StyleSheet.create({
  names: { alignItems: 'center', minHeight: 28, paddingHorizontal: sizes.WarpRowDistance },
  name: { fontSize: sizes.TitleFont, lineHeight: 22, color: colors.WHITE },
});
