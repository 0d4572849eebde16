/*
 * Shows the candidates as cards and picks the one that is pressed, with the picked card laid over
 * the list. The pool comes from the tab, and the state of the picks from `pick`, so this component
 * keeps only the class filter and the search text. Students can be filtered and reloaded; groups,
 * recognised by `schema`, are listed as they are. Closing the card returns to the list, and going
 * back from the list ends the run.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  ClassButton,
  getCourseAvatarUrl,
  PagedList,
  PersonCard,
  SearchBar,
  useBack,
  useRefresh,
  useSubmit,
} from '#/components';
import { type Candidate, classFilters, filterStudents, RANDOM_ORDER } from '#/domain/classroomPick';
import type { RootState } from '#/state';
import { CardOverList } from '../CardOverList';
import { ClassSelectBar } from '../ClassSelectBar';
import { PickedCard } from './PickedCard';
import type { RunProps } from './usePick';

/** The teacher picks from a list, which may be in a random order. */
export function PickList({ pick, pool, class_ids, refresh, leave }: RunProps) {
  const { schema, picked, stars, turns, kind, select, close, reset } = pick;
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  // A position in `filters`, not a class id, because the bar reports which title was pressed.
  const [filter, setFilter] = useState(0);
  const [search, setSearch] = useState('');
  const { busy, submit } = useSubmit();
  // Hooks can't be conditional, so the pager is made even for groups, which have no `refresh`; it
  // is then not passed to the list.
  const pager = useRefresh(async () => refresh?.());
  const filters = classFilters(class_ids, classes);

  // Missing or blank parts leave no empty line: a class name with the student number ' ' gives one
  // line, not two.
  const lines = ({ class_name, student_number }: Candidate) =>
    [class_name, student_number].filter((line) => line?.trim()).join('\n');
  const end = () => {
    reset();
    leave();
  };
  // While a card shows, going back belongs to the card, so that one step doesn't close the card
  // and the list together.
  useBack(end, !picked);
  return (
    <CardOverList card={picked && <PickedCard pick={pick} onBack={close} />}>
      {!schema && (
        <>
          <SearchBar placeholder="搜索学生姓名" style={styles.search} textStyle={styles.typed} onChange={setSearch} />
          <View style={styles.filters}>
            <ClassSelectBar
              isScroll
              titles={filters.map(({ title }) => title)}
              selected={filter}
              onSelect={setFilter}
            />
          </View>
        </>
      )}
      <PagedList
        data={schema ? pool : filterStudents(pool, filters[filter]?.class_id ?? '', search)}
        filterKey={`${filter} ${search}`}
        pager={refresh && pager}
        placeholder={schema ? '暂无小组' : '暂无成员'}
        color={colors.LimitGRAY}
        extraData={pick}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => (
          <PersonCard
            {...(schema
              ? { picture: <GroupIcon isOrdered={kind === RANDOM_ORDER} />, text: schema.title }
              : { avatar: getCourseAvatarUrl(item.id), text: lines(item) })}
            name={item.name}
            place={item.no === undefined ? undefined : String(item.no)}
            stars={stars[item.id] ?? null}
            chosen={item.id === turns.at(-1)}
            onPress={() => submit(() => select(item))}
          />
        )}
      />
      <ClassButton text="返回" ghost disabled={busy} style={styles.away} onPress={end} />
    </CardOverList>
  );
}

/**
 * The colour tells the two modes apart: blue for a random order, orange for a plain list.
 */
const GroupIcon = ({ isOrdered }: { isOrdered: boolean }) => (
  <View style={[styles.group, { backgroundColor: isOrdered ? colors.DEEPBLUE : colors.ORANGE }]}>
    <AppIcon.pick_group size={sizes.BigMoreIcon} color={colors.WHITE} />
  </View>
);

const styles = StyleSheet.create({
  search: { marginHorizontal: sizes.WarpRowDistance, borderColor: colors.DEEPBLUE, backgroundColor: colors.DARK },
  filters: { paddingHorizontal: sizes.WarpRowDistance },
  typed: { color: colors.WHITE },
  away: { marginTop: 12 },
  group: {
    ...baseStyles.row_hc_vc,
    width: 48,
    height: 48,
    borderWidth: 2,
    borderRadius: 24,
    borderColor: colors.WHITE,
  },
});
