import { useLayoutEffect, useRef, useState } from 'react';
import { ImActions } from '#/actions';
import { useLatestCallback, useQuery, useSubmit } from '#/components';
import { isStopped, unfinished } from '#/domain/classroomRush';
import type { LiveClass } from '#/domain/records';
import type { Answer } from '#/net/answer';
import { dispatch } from '#/session/session';

type InClass = { group_id: string; course_id: string };
type Rush = Partial<InClass> & { id: string; status?: number };

/** What the kinds of rush do differently. */
export type RushKind<Kind extends Rush, Settings> = {
  /** those of the course, ended or not */
  list: (fields: { group_id: string }) => Promise<Answer<Kind[]>>;
  open: (fields: InClass & Settings) => Promise<Answer<Kind | undefined>>;
  stop: (rush: Kind & InClass) => Promise<unknown>;
  close: (rush: Kind & InClass) => Promise<Answer>;
  /** the moment when it ends by itself; a new one begins now */
  deadline: (rush: Kind, isNew: boolean) => number | undefined;
};

/** What every tab of the page is given. */
export type RushTabProps = { liveClass: LiveClass; class_ids: string[]; onRun: (isRunning: boolean) => void };

/** A rush from its settings over its run to its end, when the teacher rates who took part. */
export function useRush<Kind extends Rush, Settings>(
  kind: RushKind<Kind, Settings>,
  { liveClass, onRun }: RushTabProps,
) {
  const place = { group_id: liveClass.group_id, course_id: liveClass.id };
  const known = useQuery(kind.list, { group_id: place.group_id });
  const [run, setRun] = useState<{ rush: Kind & InClass; deadline?: number; stage: 'running' | 'stopping' | 'over' }>();
  /** Until the list has come anew, it still holds this one. */
  const [closed, setClosed] = useState<string>();
  const isStopping = useRef(false);
  const { busy, submit } = useSubmit();
  const isRunning = run !== undefined;
  // Whoever has left the tab before the school answered is not held there.
  useLayoutEffect(() => onRun(isRunning), [isRunning, onRun]);

  const enter = (rush: Kind, isNew: boolean) => {
    isStopping.current = false;
    const stage = isStopped(rush) ? 'over' : 'running';
    setRun({ rush: { ...place, ...rush }, deadline: kind.deadline(rush, isNew), stage });
  };
  // Before the school is asked: on a slow line students are faster than its answer.
  const forgetTakers = () => dispatch(ImActions.setIMRushAnswers([]));

  /** Time, places and teacher may all end it, but only once. Even a school that doesn't answer can't hold it up. */
  const stop = useLatestCallback(async () => {
    if (!run || isStopping.current) return;
    isStopping.current = true;
    setRun({ ...run, stage: 'stopping' });
    await kind.stop(run.rush);
    setRun({ ...run, stage: 'over' });
  });

  return {
    run,
    busy,
    /** one that was left while it ran, or before all were rated */
    left: unfinished(known.data?.filter(({ id }) => id !== closed) ?? [], place.course_id),
    /** asks again whether there is one, where that could not be loaded */
    findLeft: known.failed ? known.retry : undefined,
    start: (settings: Settings) =>
      submit(async () => {
        forgetTakers();
        const answer = await kind.open({ ...place, ...settings });
        if (answer?.success && answer.data) enter(answer.data, true);
        // It may run all the same.
        else known.retry();
      }),
    /** `before` is what the school is asked for first, whatever it answers. */
    resume: (rush: Kind, before?: () => Promise<unknown>) =>
      submit(async () => {
        await before?.();
        forgetTakers();
        enter(rush, false);
      }),
    stop,
    close: () =>
      submit(async () => {
        if (!run) return;
        const answer = await kind.close(run.rush);
        // What may still run can be ended from the settings.
        if (answer?.success) setClosed(run.rush.id);
        setRun(undefined);
        known.retry();
      }),
  };
}
