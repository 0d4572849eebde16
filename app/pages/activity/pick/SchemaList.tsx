/*
 * Lists the subgroup schemas of a course as radio cards, each with its number of groups and of
 * members. The query is dispatched as an action, and the rows are read from the store, where the
 * groups are kept in a list of their own. Each row joins the two through `getSubGroups`. The
 * choice itself belongs to the parent: a press only calls `onChoose`, and the mark moves when
 * `chosen` comes back changed.
 */
import { StyleSheet, Text, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { colors, sizes } from '#/assets/theme';
import { CustomPressable, DarkCard, Desc, MainTitle, PagedList, useQuery } from '#/components';
import { getSubGroups } from '#/domain/classroomPeople';
import type { SubgroupSchema } from '#/domain/records';
import { countMembers, isOwnSchema } from '#/domain/subgroups';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

/**
 * `chosen` is a schema id, whereas `onChoose` hands over the whole schema.
 */
type SchemaListProps = { group_id: string; chosen?: string; onChoose: (schema: SubgroupSchema) => void };

/** The schemas by which the course is divided into groups; the teacher chooses one. */
export function SchemaList({ group_id, chosen, onChoose }: SchemaListProps) {
  const schemas = useSelector(({ home }: RootState) => home.subgroupSchemaList);
  // Rows read the groups and `chosen` from outside their own item, so both go into `extraData`;
  // otherwise a change in them would leave `data` the same and rows could keep old figures.
  const groups = useSelector(({ home }: RootState) => home.subgroupList);
  const pager = useQuery((fields) => dispatchAsync(HomeActions.querySubGroupSchemaList(fields)), { group_id });
  return (
    <PagedList
      data={schemas}
      pager={pager}
      color={colors.LimitGRAY}
      extraData={[groups, chosen]}
      keyExtractor={({ id }) => id}
      renderItem={({ item }) => {
        // May be undefined, and then both figures show '--'. An empty array is different: its
        // length gives a 0 for the groups.
        const all = getSubGroups(item, groups);
        const isChosen = item.id === chosen;
        return (
          <DarkCard chosen={isChosen}>
            <CustomPressable role="radio" aria-checked={isChosen} style={styles.schema} onPress={() => onChoose(item)}>
              <MainTitle title={item.title} numberOfLines={1} style={styles.title} />
              <View style={styles.figures}>
                <Figure count={all?.length} label={isOwnSchema(item) ? '小组' : '班级'} />
                <Figure count={all && countMembers(all)} label="成员" />
              </View>
            </CustomPressable>
          </DarkCard>
        );
      }}
    />
  );
}

/**
 * `??` replaces just a missing count, so a real 0 is shown as 0.
 */
const Figure = ({ count, label }: { count?: number; label: string }) => (
  <View style={styles.figure}>
    <Text style={styles.count}>{count ?? '--'}</Text>
    <Desc text={label} style={styles.label} />
  </View>
);

const styles = StyleSheet.create({
  schema: { gap: 8, padding: 12 },
  title: { fontSize: 20, lineHeight: 28, color: colors.WHITE },
  figures: { flexDirection: 'row' },
  figure: { flex: 1, alignItems: 'center' },
  count: { fontSize: 24, lineHeight: 32, fontWeight: 'bold', color: colors.WHITE },
  label: { fontSize: sizes.MainTitleFont, lineHeight: 24, color: colors.LimitGRAY },
});
