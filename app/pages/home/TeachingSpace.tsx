/*
 * Puts the header and function bars in a scroll view, where pulling down both repeats the course
 * count request and calls the parent's callback.
 */
import { ScrollView } from 'react-native';
import { HomeActions } from '#/actions';
import { PageContainer, Refresh, useQuery } from '#/components';
import { dispatchAsync } from '#/session/session';
import { HomeFuncBar } from './HomeFuncBar';
import { HomeHeaderBar } from './HomeHeaderBar';

/** The home tab of teachers and students: the user, the number of their courses, and links. */
export function TeachingSpace({ onRefresh }: { onRefresh: () => void }) {
  // The answer is not read here; the header bar gets just the failure flag and the function that
  // asks again.
  const { failed, refresh: recount } = useQuery(() => dispatchAsync(HomeActions.getTeamCountNum()), {});
  const refresh = () => {
    recount();
    onRefresh();
  };
  return (
    <PageContainer>
      <ScrollView
        showsVerticalScrollIndicator={false}
        refreshControl={<Refresh refreshing={false} onRefresh={refresh} />}
      >
        <HomeHeaderBar failed={failed} recount={recount} />
        <HomeFuncBar />
      </ScrollView>
    </PageContainer>
  );
}
