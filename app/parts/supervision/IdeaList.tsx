/*
 * Loads the supervisors' feedback on a course page by page and shows it as rows. The course's two
 * ids go into each request; the loaded rows reach the list as a sorted copy, together with the
 * pager that belongs to the same query. Pressing a row hands its whole record to the caller, which
 * decides what to show.
 */
import { StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { AppIcon, PagedList, Row, usePagedQuery } from '#/components';
import { latestFirst } from '#/domain/order';
import type { Course } from '#/domain/records';
import { feedbackTitle, type SupervisorResult } from '#/domain/supervision';
import { QMApi } from '#/net/api';

const PAGE_SIZE = 20;

type IdeaListProps = {
  course: Partial<Course>;
  /** only the feedback of this supervisor; all if left out */
  supervisorUserId?: string;
  onPress: (feedback: SupervisorResult) => void;
};

/** The feedback of supervisors on a course, latest first. */
export function IdeaList({ course, supervisorUserId = '', onPress }: IdeaListProps) {
  const { site_id: siteId, school_id: schoolId } = course;
  const { rows, pager } = usePagedQuery(
    (pageNum, pageSize) => QMApi.getSupervisorIdeaPage({ pageNum, pageSize, siteId, supervisorUserId, schoolId }),
    { size: PAGE_SIZE, idOf: ({ id }) => id },
  );
  // `sort` works in place, so it gets a copy: the query's own array must not change during
  // rendering.
  return (
    <PagedList
      inCard
      data={[...rows].sort(latestFirst('addtime'))}
      pager={pager}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => (
        <Row
          title={feedbackTitle(item, ' ')}
          lines={2}
          control={
            <View style={styles.arrow}>
              <AppIcon.right size={sizes.MiddleIcon} color={colors.BLUE} />
            </View>
          }
          onPress={() => onPress(item)}
        />
      )}
    />
  );
}

const styles = StyleSheet.create({ arrow: { pointerEvents: 'none' } });
