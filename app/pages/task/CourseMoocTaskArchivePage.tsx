/*
 * Loads the archive of a single MOOC task and shows it as a list of at most one entry, which gives
 * the summary the loading, error and refresh handling of PagedList.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { Header, PageContainer, PagedList, useQuery } from '#/components';
import type { Routes } from '#/session/routes';
import { TaskSummary } from './TaskSummary';
import { archiveQueryOptions, loadMoocArchive } from './useArchive';

/** The progress of a MOOC task, in totals only: there may be too many members to list. */
export default function CourseMoocTaskArchivePage({ route }: NativeStackScreenProps<Routes, 'courseMoocTaskArchive'>) {
  const { name, group_id = '', task_id = '' } = route.params.item;
  // Splits the query: the data becomes the one entry, and everything else goes to the list as its
  // pager.
  const { data: task, ...pager } = useQuery(loadMoocArchive, { group_id, task_id }, archiveQueryOptions(group_id));
  return (
    <PageContainer>
      <Header title={name} />
      <PagedList
        data={task ? [task] : []}
        pager={pager}
        renderItem={({ item: { nickname, finish_count = 0, total_count = 0, ...about } }) => (
          <TaskSummary task={about} publisher={nickname} finished={finish_count} total={total_count} />
        )}
      />
    </PageContainer>
  );
}
