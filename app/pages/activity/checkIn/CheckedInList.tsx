/*
 * Reduces the given students to those who have checked in, and lists them under a count of present
 * out of total. It loads nothing itself: students and pager both come from the caller, so the list
 * and the count move only when the caller renders it with new data. The link in the head does no
 * more than call onChange.
 */
import { StyleSheet, Text, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CustomPressable, PagedList, type Pager, Title } from '#/components';
import type { CheckInStudent } from '#/domain/records';
import { CheckedInBy, StudentRow } from './StudentRow';

/**
 * Compared exactly, so students with another status add to the total only: statuses 1, 3 and 1
 * give 2 / 3.
 */
const CHECKED_IN = 1;

type CheckedInListProps = { students?: CheckInStudent[]; pager: Pager; onChange: () => void };

/** Who has checked in so far. */
export function CheckedInList({ students, pager, onChange }: CheckedInListProps) {
  // Stays undefined until there are students, so that the head shows '--' for "not known yet" and
  // 0 for "nobody". The list below gets an empty array in both cases.
  const checkedIn = students?.filter(({ register_status }) => register_status === CHECKED_IN);
  return (
    <View style={styles.card}>
      <View style={styles.head}>
        <Text style={styles.count}>
          签到 ( <Text style={styles.there}>{checkedIn?.length ?? '--'}</Text> / {students?.length ?? '--'} ){' '}
        </Text>
        <CustomPressable style={styles.change} onPress={onChange}>
          <Title title="更改" style={styles.link} />
          <AppIcon.right size={sizes.MiddleIcon} color={colors.BLUE} />
        </CustomPressable>
      </View>
      <PagedList
        pager={pager}
        data={checkedIn ?? []}
        keyExtractor={({ user_id }) => user_id}
        renderItem={({ item }) => <StudentRow student={item} control={<CheckedInBy check_type={item.check_type} />} />}
        contentContainerStyle={styles.rows}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  card: {
    flex: 1,
    marginTop: sizes.WarpRowDistance,
    marginHorizontal: sizes.WarpRowDistance,
    borderRadius: sizes.MiddleRadius,
    backgroundColor: colors.WHITE,
  },
  head: {
    ...baseStyles.row_hsb_vc,
    marginHorizontal: sizes.WarpInRowDistance,
    paddingVertical: 8,
    borderBottomWidth: 1,
    borderColor: colors.GRAY,
  },
  count: { fontSize: 18, color: colors.LIGHTBLACK },
  there: { fontSize: 32, lineHeight: 44, fontWeight: 'bold', fontVariant: ['tabular-nums'], color: colors.GREEN },
  change: { ...baseStyles.row_vc, height: sizes.Touch, gap: 4 },
  link: { color: colors.BLUE },
  // The last row can be scrolled clear of the button.
  rows: { flexGrow: 1, paddingBottom: 55 },
});
