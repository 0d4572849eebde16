import { View } from 'react-native';
import { Header, PageContainer, QueryView } from '#/components';
import { styles } from './rows';
import { DistributionRow } from './TaskDistributeSetting';

type TaskToComeProps = {
  answers: { data?: unknown; busy: boolean; retry: () => void }[];
  /** of a published task */
  onRevoke?: () => void;
};

/** Until what a task is made of is there, nothing can be set; but a published one can be taken back. */
export const TaskToCome = ({ answers, onRevoke }: TaskToComeProps) => {
  const busy = answers.some((answer) => answer.busy);
  const retry = () => {
    for (const answer of answers) if (!answer.data) answer.retry();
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
