import { type ReactNode, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { AppIcon, confirmDiscard, HEADER_TYPE, Header, PageContainer, Popover } from '#/components';
import { ClassNames } from './ClassNames';
import { ClassSelectBar } from './ClassSelectBar';

type TeacherActivityPageProps = {
  title: string;
  tabs: string[];
  /** the explanation of a tab */
  remind: (tab: number) => string;
  /** the participating classes, if they are the same on every tab */
  class_ids?: string[];
  /**
   * Renders a tab, which is mounted anew each time it is selected. `setRunning` reports that its activity is running.
   */
  children: (tab: number, setRunning: (isRunning: boolean) => void) => ReactNode;
};

/** A dark page for an activity that has several modes. While one is running, only the tab's own buttons leave it. */
export function TeacherActivityPage({ title, tabs, remind, class_ids, children }: TeacherActivityPageProps) {
  const [tab, setTab] = useState(0);
  const [isRunning, setRunning] = useState(false);
  const select = (next: number) => next !== tab && confirmDiscard(() => setTab(next));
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
