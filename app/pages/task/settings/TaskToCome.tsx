import { View } from 'react-native';
import { FailedView, Header, LoadingView, PageContainer } from '#/components';
import { styles } from './rows';
import { DistributionRow } from './TaskDistributeSetting';

type TaskToComeProps = { answers: { data?: unknown; busy: boolean; retry: () => void }[]; onRevoke: () => void };

/** Until the settings of a published task are there, nothing can be changed; but it can be taken back. */
export const TaskToCome = ({ answers, onRevoke }: TaskToComeProps) => {
  const retry = () => {
    for (const answer of answers) if (!answer.data) answer.retry();
  };
  return (
    <PageContainer>
      <Header title="修改发布" />
      <View style={styles.page}>
        <View style={styles.block}>
          <DistributionRow onRevoke={onRevoke} />
        </View>
      </View>
      {answers.some(({ busy }) => busy) ? <LoadingView /> : <FailedView onRetry={retry} />}
    </PageContainer>
  );
};
