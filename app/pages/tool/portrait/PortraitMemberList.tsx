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

const WIDTH = 330;
/** So much of the page stays in sight beside the drawer, and can be touched to close it. */
const BESIDE = 48;
const noText = () => '';
const inClass = (members: Member[], id: string) => (id ? members.filter(({ class_id }) => class_id === id) : members);

type PortraitMemberListProps = {
  rows: Member[];
  pager: Pager;
  onPress: (member: Member, staysOpen: boolean) => void;
};

/** Whose portrait there is to choose. Another class brings its first member at once. */
export function PortraitMemberList({ rows, pager, onPress }: PortraitMemberListProps) {
  const { width } = useAppSize();
  const { bottom } = useSafeAreaInsets();
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  const [classId, setClassId] = useState('');
  const sorted = useMemo(() => sortMemberByRule(rows), [rows]);
  const select = (id: string) => {
    setClassId(id);
    const [first] = inClass(sorted, id);
    if (first) onPress(first, true);
  };
  return (
    <View style={[styles.panel, { width: Math.min(WIDTH, width - BESIDE), paddingBottom: bottom }]}>
      {classes.length > 1 && (
        <View style={styles.filter}>
          <ClassFilterBar courseClassList={classes} onSelectClass={select} />
        </View>
      )}
      <MemberList
        rows={inClass(sorted, classId)}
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
