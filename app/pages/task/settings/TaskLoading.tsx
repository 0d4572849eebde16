/*
 * Fills a settings page while its queries have no data yet, and offers a retry once none of them
 * is busy.
 */
import { View } from 'react-native';
import { Header, PageContainer, QueryView } from '#/components';
import { styles } from './rows';
import { DistributionRow } from './TaskDistributeSetting';

type TaskLoadingProps = {
  queries: { data?: unknown; busy: boolean; retry: () => void }[];
  /** of a published task */
  onRevoke?: () => void;
};

/** Replaces the settings until they have loaded. A published task can already be revoked. */
export const TaskLoading = ({ queries, onRevoke }: TaskLoadingProps) => {
  // Not busy counts as failed below, which works because the page shows this only while data is
  // missing.
  const busy = queries.some((query) => query.busy);
  const retry = () => {
    // Skips queries that already have data, so one failure doesn't reload the others.
    for (const query of queries) if (!query.data) query.retry();
  };
  return (
    <PageContainer>
      <Header title={onRevoke ? '修改发布' : '发布任务'} />
      {onRevoke && (
        <View style={styles.page}>
          <View style={styles.block}>
            <DistributionRow onRevoke={onRevoke} />
          </View>
        </View>
      )}
      <QueryView busy={busy} failed={!busy} retry={retry} />
    </PageContainer>
  );
};
