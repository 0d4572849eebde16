import { useEffect, useRef, useState } from 'react';
import { useLatestCallback } from '#/components';
import {
  type Criterion,
  type Evaluated,
  filledIn,
  getEvaluationRequestBaseBody,
  SUBMITTED,
  scoresOf,
  totalOf,
} from '#/domain/evaluation';
import { isEqual } from '#/domain/json';
import type { Course } from '#/domain/records';
import { toast_success, toastIfRefused } from '#/feedback/toast';
// Tells of what the school refuses; other texts are written on pages that do so.
import '#/flows/refusals';
import { dropText, holdText, writeText } from '#/flows/saving';
import type { TextPlace } from '#/flows/texts';
import { QMApi } from '#/net/api';
import { currentScreen } from '#/session/navigation';

type Filled = {
  item: Evaluated;
  course: Pick<Course, 'site_id' | 'school_id'>;
  items: Criterion[];
  advice: string;
  /** nothing in it can be changed */
  isFixed: boolean;
};

/** Under this name a form is on its way: whoever opens it again has to wait, or would store the older one. */
export const formId = ({ id, participationUserId }: Evaluated) => `evaluation ${id} ${participationUserId}`;

/** `closing` waits for what becomes of a submit before it saves. */
type Stage = 'open' | 'submitting' | 'closing' | 'done';

/** Submits a form; one that closes without that is saved, once. Until then the device keeps what was filled in. */
export function useSending({ item, course, items, advice, isFixed }: Filled) {
  const stage = useRef<Stage>(isFixed ? 'done' : 'open');
  const [busy, setBusy] = useState(false);
  const [isDone, setDone] = useState(isFixed);
  const school = { schoolId: course.school_id ?? '' };
  const asked = getEvaluationRequestBaseBody(item, course);
  const place: TextPlace = { kind: 'form', at: { form_id: formId(item), asked, ...school } };
  const filled = { advice, detailList: scoresOf(items) };
  const [first] = useState(filled);

  const hold = useLatestCallback(() => {
    if (stage.current !== 'done' && !isEqual(filled, first)) holdText(place, filled);
  });
  // biome-ignore lint/correctness/useExhaustiveDependencies: whenever something is filled in
  useEffect(hold, [items, advice]);
  const save = useLatestCallback(() => writeText(place, filled));
  /** The form may have arrived although no answer came back. What was refused may have arrived before: if it says the same. */
  async function hasArrived(isRefused: boolean) {
    const stored = await QMApi.getEvaluationResult(asked, school);
    if (!stored?.success || stored.data.status !== SUBMITTED) return false;
    return !isRefused || isEqual(filledIn(stored.data), filled);
  }
  async function submit() {
    if (stage.current !== 'open') return;
    stage.current = 'submitting';
    setBusy(true);
    const form = currentScreen();
    const { evaluatedUserName } = item;
    const body = { advice, evaluationActivityResultDetailList: filled.detailList, ...asked };
    const answer = await toastIfRefused(
      QMApi.submitEvaluationResult({ ...body, evaluatedUserName, score: totalOf(items) }, school),
    );
    const isSubmitted = answer?.success || (await hasArrived(answer !== undefined));
    const isClosed = (stage.current as Stage) === 'closing';
    stage.current = isSubmitted ? 'done' : 'open';
    setBusy(false);
    if (isSubmitted) {
      dropText(place);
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
