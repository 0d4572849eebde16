import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { AppIcon, HEADER_TYPE, Header, leaveText, PageContainer, Popover } from '#/components';
import { ClassNames } from './ClassNames';
import { ClassSelectBar } from './ClassSelectBar';

type TeacherActivityPageProps = {
  title: string;
  tabs: string[];
  /** explains a tab */
  remind: (tab: number) => string;
  /** who takes part, where every tab says so */
  class_ids?: string[];
  /** What a tab shows; it is made anew each time it is chosen. It says when something runs in it. */
  children: (tab: number, setRunning: (isRunning: boolean) => void) => ReactNode;
};

/** A dark page for an activity in several ways. While something runs there, only its own buttons lead away. */
export function TeacherActivityPage({ title, tabs, remind, class_ids, children }: TeacherActivityPageProps) {
  const [tab, setTab] = useState(0);
  const [isRunning, setRunning] = useState(false);
  const select = (next: number) => next !== tab && leaveText(() => setTab(next));
  return (
    <PageContainer style={styles.page}>
      <Header type={HEADER_TYPE.CLASS} title={title} showBackAction={!isRunning}>
        <Popover text={remind(tab)} aria-label="说明">
          <AppIcon.info size={sizes.BigMoreIcon} color={colors.WHITE} />
        </Popover>
      </Header>
      {!isRunning && <ClassSelectBar titles={tabs} selected={tab} onSelect={select} />}
      {class_ids && <ClassNames class_ids={class_ids} />}
      <View key={tab} style={styles.tab}>
        {children(tab, setRunning)}
      </View>
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  page: { backgroundColor: colors.DARK },
  tab: { flex: 1 },
});
