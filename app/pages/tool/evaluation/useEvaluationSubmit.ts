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
import { createFormMerge } from '#/domain/formMerging';
import { isEqual } from '#/domain/json';
import { mergeFilledForm } from '#/domain/merging';
import type { Course } from '#/domain/records';
import { toast_success } from '#/feedback/toast';
// Registers the dialog that shows if the server refuses a form that is saved after it has closed.
import '#/flows/texts/refusals';
import { discardDraft, saveDraft, sendDraft } from '#/flows/texts/saving';
import type { TextPlace } from '#/flows/texts/texts';
import { QMApi } from '#/net/api';
import { currentScreen } from '#/session/navigation';
import { whileWaiting } from '#/session/sending';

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
  const [mergeInto] = useState(() => createFormMerge(initial, mergeFilledForm));

  const storeDraft = useLatestCallback(() => {
    if (stage.current !== 'done' && !isEqual(filled, initial)) saveDraft(place, filled, initial);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever something is filled in
  useEffect(storeDraft, [items, advice]);
  const save = useLatestCallback(() => sendDraft(place, filled, initial));
  /** Sends the form with what was filled in on another device since. Returns nothing if the response was lost. */
  async function send() {
    const stored = await QMApi.getEvaluationResult(request, school);
    if (!stored?.success) return false;
    const latest = toFilledForm(stored.data);
    const { advice, detailList } = mergeInto(filled, latest);
    // An earlier submit has arrived although its response was lost.
    if (stored.data.status === SUBMITTED && isEqual({ advice, detailList }, latest)) return true;
    const body = { advice, evaluationActivityResultDetailList: detailList, ...request };
    const { evaluatedUserName } = item;
    const answer = await QMApi.submitEvaluationResult(
      { ...body, evaluatedUserName, score: totalOf(detailList) },
      school,
    );
    return answer?.success;
  }
  async function submit() {
    if (stage.current !== 'open') return;
    stage.current = 'submitting';
    setBusy(true);
    const form = currentScreen();
    const isSubmitted = await whileWaiting(async () => (await send()) ?? (await send()));
    const isClosed = (stage.current as Stage) === 'closing';
    stage.current = isSubmitted ? 'done' : 'open';
    setBusy(false);
    if (isSubmitted) {
      discardDraft(place);
      toast_success('提交成功');
      setDone(true);
      form.close();
    } else if (isClosed) void save();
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
