import { StyleSheet, View } from 'react-native';
import { baseStyles, colors } from '#/assets/theme';
import { AppIcon, Desc } from '#/components';

type CourseCountsProps = { visits: string; members: string };

/** The visits and members of a course. They wrap into two lines, since a truncated number would be wrong. */
export const CourseCounts = ({ visits, members }: CourseCountsProps) => (
  <View style={styles.counts}>
    <Desc text={visits} style={styles.count} />
    {members !== '' && (
      <View style={styles.members}>
        <AppIcon.morentouxiang color={colors.PLACEHOLDER} />
        <Desc text={members} style={styles.count} />
      </View>
    )}
  </View>
);

const styles = StyleSheet.create({
  counts: { ...baseStyles.row_vc, flexWrap: 'wrap', columnGap: 4 },
  count: { fontSize: 12 },
  members: { ...baseStyles.row_vc, gap: 3, marginLeft: 'auto' },
});
