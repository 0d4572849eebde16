/*
 * Lists the members in the drawer, narrowed to a class if one is chosen. The class filter runs on
 * the sorted rows both for the list and for the choice of a class, so the member opened by that
 * choice is also the first of the rows handed to the list.
 */
import { useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSafeAreaInsets } from 'react-native-safe-area-context';
import { useSelector } from 'react-redux';
import { colors, sizes } from '#/assets/theme';
import { ClassFilterBar, type Pager, useAppSize } from '#/components';
import type { Member } from '#/domain/records';
import { sortMemberByRule } from '#/domain/roles';
import { MemberList } from '#/parts/member/MemberList';
import type { RootState } from '#/state';

const PANEL_WIDTH = 330;
/** The part of the page that stays visible beside the drawer; a tap on it closes the drawer. */
const VISIBLE_PAGE_WIDTH = 48;
const noText = () => '';
/**
 * Without an id the whole list passes through.
 */
const inClass = (members: Member[], id: string) => (id ? members.filter(({ class_id }) => class_id === id) : members);

type PortraitMemberListProps = {
  rows: Member[];
  pager: Pager;
  onPress: (member: Member, staysOpen: boolean) => void;
};

/** The members whose portrait can be opened. Choosing a class opens that of its first member. */
export function PortraitMemberList({ rows, pager, onPress }: PortraitMemberListProps) {
  const { width } = useAppSize();
  const { bottom } = useSafeAreaInsets();
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  const [classId, setClassId] = useState('');
  const sorted = useMemo(() => sortMemberByRule(rows), [rows]);
  // A class without members still changes the filter, but leaves the current portrait in place.
  // The drawer stays open, so that another member of the class can be picked.
  const select = (id: string) => {
    setClassId(id);
    const [first] = inClass(sorted, id);
    if (first) onPress(first, true);
  };
  // On a page 360 wide the panel gets 360 - 48 = 312; from 378 on it keeps its full 330.
  return (
    <View style={[styles.panel, { width: Math.min(PANEL_WIDTH, width - VISIBLE_PAGE_WIDTH), paddingBottom: bottom }]}>
      {classes.length > 1 && (
        <View style={styles.filter}>
          <ClassFilterBar courseClassList={classes} onSelectClass={select} />
        </View>
      )}
      <MemberList
        rows={inClass(sorted, classId)}
        filterKey={classId}
        pager={pager}
        text={noText}
        onPress={(member) => onPress(member, false)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { flex: 1, backgroundColor: colors.BG },
  filter: { padding: sizes.WarpRowDistance, paddingBottom: 0 },
});
