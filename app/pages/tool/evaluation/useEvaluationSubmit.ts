import { useEffect, useRef, useState } from 'react';
import { useLatestCallback } from '#/components';
import {
  type Criterion,
  type EvaluationTarget,
  getEvaluationRequestBaseBody,
  SUBMITTED,
  scoresOf,
  toFilledForm,
  totalOf,
} from '#/domain/evaluation';
import { isEqual } from '#/domain/json';
import type { Course } from '#/domain/records';
import { toast_success } from '#/feedback/toast';
// Registers the dialog that shows if the server refuses a form that is saved after it has closed.
import '#/flows/refusals';
import { discardDraft, saveDraft, writeText } from '#/flows/saving';
import type { TextPlace } from '#/flows/texts';
import { QMApi } from '#/net/api';
import { currentScreen } from '#/session/navigation';

type FilledForm = {
  item: EvaluationTarget;
  course: Pick<Course, 'site_id' | 'school_id'>;
  items: Criterion[];
  advice: string;
  /** nothing in it can be changed */
  isFixed: boolean;
};

/** Identifies a form that is being saved. Opening it again waits for that, or it would show the older state. */
export const formId = ({ id, participationUserId }: EvaluationTarget) => `evaluation ${id} ${participationUserId}`;

/** `closing`: the form has closed during a submit, and is saved if that fails. */
type Stage = 'open' | 'submitting' | 'closing' | 'done';

/** Submits a form, or saves it when it closes without a submit. Until then, the device keeps a draft. */
export function useEvaluationSubmit({ item, course, items, advice, isFixed }: FilledForm) {
  const stage = useRef<Stage>(isFixed ? 'done' : 'open');
  const [busy, setBusy] = useState(false);
  const [isDone, setDone] = useState(isFixed);
  const school = { schoolId: course.school_id ?? '' };
  const request = getEvaluationRequestBaseBody(item, course);
  const place: TextPlace = { kind: 'form', at: { form_id: formId(item), asked: request, ...school } };
  const filled = { advice, detailList: scoresOf(items) };
  const [initial] = useState(filled);

  const storeDraft = useLatestCallback(() => {
    if (stage.current !== 'done' && !isEqual(filled, initial)) saveDraft(place, filled);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever something is filled in
  useEffect(storeDraft, [items, advice]);
  const save = useLatestCallback(() => writeText(place, filled));
  /**
   * Whether the server has the form although the response was lost. After a refusal, it must have the same content: then
   * an earlier submit had arrived.
   */
  async function isOnServer(isRefused: boolean) {
    const stored = await QMApi.getEvaluationResult(request, school);
    if (!stored?.success || stored.data.status !== SUBMITTED) return false;
    return !isRefused || isEqual(toFilledForm(stored.data), filled);
  }
  async function submit() {
    if (stage.current !== 'open') return;
    stage.current = 'submitting';
    setBusy(true);
    const form = currentScreen();
    const { evaluatedUserName } = item;
    const body = { advice, evaluationActivityResultDetailList: filled.detailList, ...request };
    const answer = await QMApi.submitEvaluationResult({ ...body, evaluatedUserName, score: totalOf(items) }, school);
    const isSubmitted = answer?.success || (await isOnServer(answer !== undefined));
    const isClosed = (stage.current as Stage) === 'closing';
    stage.current = isSubmitted ? 'done' : 'open';
    setBusy(false);
    if (isSubmitted) {
      discardDraft(place);
      toast_success('提交成功');
      setDone(true);
      form.close();
    } else if (answer && isClosed) void save();
  }
  useEffect(
    () => () => {
      if (stage.current === 'open') void save();
      stage.current = stage.current === 'submitting' ? 'closing' : 'done';
    },
    [save],
  );
  return { busy, disabled: isDone || busy, submit: () => void submit() };
}
