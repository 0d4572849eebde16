import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { colors, sizes } from '#/assets/theme';
import { AppIcon, Desc, HEADER_TYPE, Header, PageContainer, Popover } from '#/components';
import { getCourseClassNames } from '#/domain/classroomPeople';
import type { RootState } from '#/state';
import { ClassSelectBar } from './ClassSelectBar';

type TeacherActivityPageProps = {
  title: string;
  tabs: string[];
  /** explains a tab */
  remind: (tab: number) => string;
  /** who takes part */
  class_ids: string[];
  /** What a tab shows; it is made anew each time it is chosen. It says when something runs in it. */
  children: (tab: number, setRunning: (isRunning: boolean) => void) => ReactNode;
};

/** A dark page for an activity in several ways. While something runs there, only its own buttons lead away. */
export function TeacherActivityPage({ title, tabs, remind, class_ids, children }: TeacherActivityPageProps) {
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  const [tab, setTab] = useState(0);
  const [isRunning, setRunning] = useState(false);
  const names = getCourseClassNames(class_ids, classes);
  return (
    <PageContainer style={styles.page}>
      <Header type={HEADER_TYPE.CLASS} title={title} showBackAction={!isRunning}>
        <Popover text={remind(tab)} aria-label="说明" hitSlop={SLOP}>
          <AppIcon.info size={sizes.BigMoreIcon} color={colors.WHITE} />
        </Popover>
      </Header>
      {!isRunning && <ClassSelectBar titles={tabs} selected={tab} onSelect={setTab} />}
      <View style={styles.names}>
        <Popover text={names}>
          <Desc text={names} numberOfLines={1} style={styles.name} />
        </Popover>
      </View>
      <View key={tab} style={styles.tab}>
        {children(tab, setRunning)}
      </View>
    </PageContainer>
  );
}

const SLOP = { top: 10, right: 10, bottom: 10, left: 10 };
const styles = StyleSheet.create({
  page: { backgroundColor: colors.DARK },
  names: { alignItems: 'center', minHeight: 28, paddingHorizontal: sizes.WarpRowDistance },
  name: { fontSize: sizes.TitleFont, lineHeight: 22, color: colors.WHITE },
  tab: { flex: 1 },
});
