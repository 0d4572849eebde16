/*
 * Draws one course as a pressable card with its name, school, teachers, kind of openness and
 * description. It keeps no state and sends no request: a press hands the whole `item` back through
 * `onPress`, and the caller decides what follows. A missing school or an empty description is
 * replaced by a fixed text, so the card keeps its shape for sparse records.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CustomPressable, DashLine, Desc, Label, MainTitle, Title } from '#/components';
import { asListed, getCoursePublicTypeDesc, getCoursePublicTypeName, getMainTeacherInfo, MOOC } from '#/domain/courses';
import type { Course } from '#/domain/records';
import { translateRichText } from '#/domain/richText';

type JoinListItemProps = { item: Course; onPress: (item: Course) => void };

/** A course that the user may join, with its description. */
export function JoinListItem({ item, onPress }: JoinListItemProps) {
  // Tested with `trim()` below: if the text is blank, the school stands alone, without a dangling
  // `| ` behind it.
  const teachers = getMainTeacherInfo(asListed(item).teachers);
  return (
    <CustomPressable style={styles.card} onPress={() => onPress(item)}>
      <View style={styles.row}>
        {item.course_property === MOOC && <Label text="MOOC" tinted />}
        <MainTitle title={item.name} numberOfLines={1} style={styles.rest} />
        <AppIcon.right size={sizes.MiddleIcon} color={colors.PLACEHOLDER} />
      </View>
      <View style={styles.people}>
        <Desc text={item.school_name ?? '自由课程（无学校）'} numberOfLines={1} style={styles.school} />
        {teachers.trim() !== '' && <Desc text={`| ${teachers}`} numberOfLines={1} style={styles.rest} />}
      </View>
      <View style={styles.row}>
        <Label text={getCoursePublicTypeName(item.public_type)} />
        <Desc text={getCoursePublicTypeDesc(item.public_type)} numberOfLines={1} style={styles.rest} />
      </View>
      <DashLine color={colors.LimitGRAY} />
      <Title title="课程介绍" />
      <Desc text={translateRichText(item.description).trim() || '暂无简介内容'} />
    </CustomPressable>
  );
}

/**
 * `school` is capped at 60% of its row, so that a long name is cut to its one line and leaves
 * space for the teachers, whose `rest` fills what remains.
 */
const styles = StyleSheet.create({
  card: { gap: 10, padding: 16, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  row: { ...baseStyles.row_vc, gap: 8 },
  rest: { flex: 1 },
  people: { ...baseStyles.row_vc, gap: 4 },
  school: { maxWidth: '60%' },
});
