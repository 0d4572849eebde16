import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { colors } from '#/assets/theme';
import { EmptyView, Header, IconButton, PageContainer, QueryView, useQuery, useSubmit } from '#/components';
import { feedbackTitle, type SupervisorResult, type SupervisorTemplate } from '#/domain/supervision';
import { confirmRemoval } from '#/feedback/dialog';
import { toast_success, withSpinner } from '#/feedback/toast';
import { QMApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';
import { currentScreen } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { readState } from '#/session/session';
import { FeedbackForm } from './FeedbackForm';

type TemplateQuery = { siteId: string; templateSystemId?: string };

/** Loads the criteria for the feedback; null if the school has not set up any. */
async function loadTemplate({
  siteId,
  templateSystemId,
}: TemplateQuery): Promise<ApiResponse<SupervisorTemplate | null>> {
  const answer = await (templateSystemId
    ? QMApi.getSupervisorTemplateSystemBySystemId({ templateSystemId })
    : QMApi.getSupervisorTemplateSystemBySiteId({ siteId }));
  if (!answer) return;
  return { success: true, data: answer.success && answer.data?.id ? answer.data : null };
}

/** A supervisor's feedback on the current course, to add, edit or read. */
export default function CourseSuperIdeaDetailPage({ route }: NativeStackScreenProps<Routes, 'courseSuperIdeaDetail'>) {
  const { params } = route;
  const feedback = params.type === 'add' ? undefined : params.item;
  // Read once, since the store may drop the course before the form has closed.
  const [siteId] = useState(() => readState(({ home }) => home.course.site_id ?? ''));
  const { data, ...answer } = useQuery(
    loadTemplate,
    { siteId, templateSystemId: feedback?.supervisorSystemId },
    { once: true },
  );
  const remove = useRemoveFeedback(feedback);
  return (
    <PageContainer>
      <Header title={feedback ? feedbackTitle(feedback) : '督导意见'}>
        {params.type === 'edit' && <IconButton icon="disk_delete" label="删除" color={colors.RED} onPress={remove} />}
      </Header>
      {data && (
        <FeedbackForm template={data} feedback={feedback} siteId={siteId} disabled={params.type === 'preview'} />
      )}
      {data === null && <EmptyView title="管理端未配置相应模板暂时无法进行督导" />}
      {data === undefined && <QueryView {...answer} />}
    </PageContainer>
  );
}

/** Returns a function that deletes the feedback after a confirmation. */
function useRemoveFeedback(feedback?: SupervisorResult) {
  const { submit } = useSubmit();
  if (!feedback) return () => {};
  const { id, supervisorUserName = '', addtime = '' } = feedback;
  const remove = async () => {
    const form = currentScreen();
    const answer = await QMApi.deleteSupervisorResult([id]);
    if (!answer?.success) return;
    toast_success('删除成功');
    form.close();
  };
  return () =>
    confirmRemoval(
      '提示',
      `是否确定删除${supervisorUserName}老师${addtime}督导意见`,
      () => submit(() => withSpinner(remove)),
      '确认',
    );
}
