/*
 * Shows one supervision feedback for adding, editing or reading, depending on the route's `type`.
 * The criteria and the current feedback are loaded together, and the result is either a form to
 * fill in or a problem to display. The page renders FeedbackForm, a message or the state of the
 * query accordingly. Deletion is offered for `edit` alone and closes the screen after the server
 * has confirmed it.
 */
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
import { feedbackNow } from './feedbackNow';

type FormQuery = { siteId: string; listed?: SupervisorResult };
/**
 * The two shapes are told apart by which key is present, so the page tests for 'template' or
 * 'problem' before it reads either.
 */
type Loaded = { template: SupervisorTemplate; feedback?: SupervisorResult } | { problem: string };

/** Loads the criteria, and the feedback as it is now: it may have changed since it was listed. */
async function loadForm({ siteId, listed }: FormQuery): Promise<ApiResponse<Loaded>> {
  // Existing feedback is opened with the template system it names. A new one, or one without that
  // id, gets the template of the course.
  const templateSystemId = listed?.supervisorSystemId;
  const [criteria, latest] = await Promise.all([
    templateSystemId
      ? QMApi.getSupervisorTemplateSystemBySystemId({ templateSystemId })
      : QMApi.getSupervisorTemplateSystemBySiteId({ siteId }),
    listed && feedbackNow(listed),
  ]);
  // No answer at all counts as a failed load. The same goes for listed feedback whose present
  // state could not be fetched, since the form would otherwise start from stale values.
  if (!criteria || (listed && !latest?.success)) return;
  const feedback = latest?.success ? latest.data : undefined;
  // A successful answer without data means that the feedback is gone, which is a result to show
  // and not a failed load.
  if (listed && !feedback) return { success: true, data: { problem: '该督导意见已被删除' } };
  // A refused request and a template without an id both end in the message that no template is
  // configured.
  const template = criteria.success && criteria.data?.id ? criteria.data : undefined;
  return {
    success: true,
    data: template ? { template, feedback } : { problem: '管理端未配置相应模板暂时无法进行督导' },
  };
}

/** A supervisor's feedback on the current course, to add, edit or read. */
export default function CourseSuperIdeaDetailPage({ route }: NativeStackScreenProps<Routes, 'courseSuperIdeaDetail'>) {
  const { params } = route;
  const listed = params.type === 'add' ? undefined : params.item;
  // Read once, since the store may drop the course before the form has closed.
  const [siteId] = useState(() => readState(({ home }) => home.course.site_id ?? ''));
  const { data, ...answer } = useQuery(loadForm, { siteId, listed }, { once: true });
  const remove = useRemoveFeedback(listed);
  return (
    <PageContainer>
      <Header title={listed ? feedbackTitle(listed) : '督导意见'}>
        {params.type === 'edit' && <IconButton icon="disk_delete" label="删除" color={colors.RED} onPress={remove} />}
      </Header>
      {data && 'template' in data && <FeedbackForm {...data} siteId={siteId} disabled={params.type === 'preview'} />}
      {data && 'problem' in data && <EmptyView title={data.problem} />}
      {!data && <QueryView {...answer} />}
    </PageContainer>
  );
}

/** Returns a function that deletes the feedback after a confirmation. */
function useRemoveFeedback(feedback?: SupervisorResult) {
  const { submit } = useSubmit();
  // This return has to stay below useSubmit, because React requires the same hooks to run on every
  // render.
  if (!feedback) return () => {};
  const { id, supervisorUserName = '', addtime = '' } = feedback;
  const remove = async () => {
    // Taken before the request, so that the screen closed afterwards is the one where the deletion
    // began, even if another has been opened meanwhile.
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
