/*
 * Loads one evaluation form and hands it to `EvaluationForm`. The template and the stored result
 * are fetched one after the other and count as loaded only together. Until then, or if either
 * fails, `QueryView` takes the place of the form. This matters because the form copies the result
 * into its own state when it mounts.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { useSelector } from 'react-redux';
import { Header, PageContainer, QueryView, useQuery } from '#/components';
import {
  type EvaluationResult,
  type EvaluationTarget,
  type EvaluationTemplate,
  getEvaluationRequestBaseBody,
} from '#/domain/evaluation';
import type { Course } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { waitUntilSaved } from '#/flows/texts/saving';
import { QMApi } from '#/net/api';
import type { ApiResponse } from '#/net/response';
import type { Routes } from '#/session/routes';
import { readState } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import { EvaluationForm } from './EvaluationForm';
import { formId } from './useEvaluationSubmit';

type FormQuery = { item: EvaluationTarget; course: Pick<Course, 'site_id' | 'school_id'> };
type Loaded = { template: EvaluationTemplate; result: EvaluationResult };

/** Loads the form and its stored result. Without the result, an empty form would overwrite it. */
async function loadForm({ item, course }: FormQuery): Promise<ApiResponse<Loaded>> {
  const school = { schoolId: course.school_id ?? '' };
  const template = await QMApi.getEvaluationTemplateSystem({ templateSystemId: item.evaluationSystemId }, school);
  // A failed template ends the loading here, and its answer is passed on as the answer of the
  // whole query.
  if (!template?.success) return template;
  // The same form may have been closed a moment ago and still be saving. Asking for the result
  // before that has ended could bring back the content from before the save.
  await waitUntilSaved(formId(item));
  const result = await QMApi.getEvaluationResult(getEvaluationRequestBaseBody(item, course), school);
  return result?.success ? { success: true, data: { template: template.data, result: result.data } } : result;
}

/** A student's evaluation of a teacher, to fill in or to read. */
export default function CourseEvaluationDetailPage({
  route,
}: NativeStackScreenProps<Routes, 'courseEvaluationDetail'>) {
  const { item, isPreview } = route.params;
  // The role only affects the title and the submit button. Whether the form can be edited depends
  // on `isPreview` and on its stored status.
  const isStudent = useSelector(userRoleSelector) === STUDENT;
  // Read once, since the store may drop the course before the form has closed.
  const [course] = useState(() => {
    const { site_id, school_id } = readState(({ home }) => home.course);
    return { site_id, school_id };
  });
  const { data, ...answer } = useQuery(loadForm, { item, course }, { once: true });
  return (
    <PageContainer>
      <Header title={isStudent ? '评教详情' : `评教详情 (${item.evaluatedUserName ?? ''}老师)`} />
      {data ? (
        <EvaluationForm item={item} course={course} isPreview={isPreview} isStudent={isStudent} {...data} />
      ) : (
        <QueryView {...answer} />
      )}
    </PageContainer>
  );
}
