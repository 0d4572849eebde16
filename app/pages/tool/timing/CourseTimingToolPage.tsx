/*
 * Offers a stopwatch and a countdown in two tabs, each with its own timer state, and reports the
 * use of the tool when the page opens.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect } from 'react';
import { StyleSheet } from 'react-native';
import { colors } from '#/assets/theme';
import { CustomTabs, HEADER_TYPE, Header, PageContainer, TABS_TYPE } from '#/components';
import { HomeApi } from '#/net/api';
import type { Routes } from '#/session/routes';
import { CountdownItem } from './CountdownItem';
import { TimerItem } from './TimerItem';

/**
 * Sent to the server as `tool_type`.
 */
const TIMER = 4;

/** The timer of a live class. */
export default function CourseTimingToolPage({ route }: NativeStackScreenProps<Routes, 'courseTimingTool'>) {
  const { group_id, course_id } = route.params;
  // Runs again only if the ids change, not on each render. `void` discards the promise, since an
  // effect may return nothing but a cleanup function.
  useEffect(() => void HomeApi.toolUse({ group_id, course_id, tool_type: TIMER }), [group_id, course_id]);
  return (
    <PageContainer style={styles.page}>
      <Header title="计时器" type={HEADER_TYPE.CLASS} />
      <CustomTabs source={['计时器', '倒计时']} type={TABS_TYPE.DARK} showLine={false}>
        <TimerItem />
        <CountdownItem />
      </CustomTabs>
    </PageContainer>
  );
}

const styles = StyleSheet.create({ page: { backgroundColor: colors.DARK } });
