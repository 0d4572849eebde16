import { useCallback, useEffect } from 'react';
import { ScrollView } from 'react-native';
import { HomeActions } from '#/actions';
import { PageContainer, Refresh, useAtRest, useReturn } from '#/components';
import { put } from '#/session/session';
import { HomeFuncBar } from './HomeFuncBar';
import { HomeHeaderBar } from './HomeHeaderBar';

const countCourses = () => put(HomeActions.getTeamCountNum());

/** Where teachers and students start: who they are, their courses in numbers, and the ways from here. */
export function TeachingSpace({ onRefresh }: { onRefresh: () => void }) {
  const atRest = useAtRest();
  useEffect(() => atRest(countCourses), [atRest]);
  const refresh = useCallback(() => {
    atRest(() => {
      countCourses();
      onRefresh();
    });
  }, [atRest, onRefresh]);
  useReturn(refresh);
  return (
    <PageContainer>
      <ScrollView
        showsVerticalScrollIndicator={false}
        refreshControl={<Refresh refreshing={false} onRefresh={refresh} />}
      >
        <HomeHeaderBar />
        <HomeFuncBar />
      </ScrollView>
    </PageContainer>
  );
}
