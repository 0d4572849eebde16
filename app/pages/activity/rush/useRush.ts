import { useEffect, useLayoutEffect, useRef, useState } from 'react';
import { ImActions } from '#/actions';
import { useLatestCallback, useQuery, useSubmit } from '#/components';
import { isClosed, isStopped, latestOpenRush } from '#/domain/classroomRush';
import { EventCode, type LiveClass } from '#/domain/records';
import type { ApiResponse } from '#/net/response';
import { dispatch } from '#/session/session';

type InClass = { group_id: string; course_id: string };
type Rush = Partial<InClass> & { id: string; status?: number };

/** How the kinds of rush differ. */
export type RushKind<Kind extends Rush, Settings> = {
  /** all of the course, ended or not */
  list: (fields: { group_id: string }) => Promise<ApiResponse<Kind[]>>;
  open: (fields: InClass & Settings) => Promise<ApiResponse<Kind | undefined>>;
  stop: (rush: Kind & InClass) => Promise<unknown>;
  close: (rush: Kind & InClass) => Promise<ApiResponse>;
  /** the moment when it ends by itself; a new one begins now */
  deadline: (rush: Kind, isNew: boolean) => number | undefined;
};

/** The props of every tab. */
export type RushTabProps = { liveClass: LiveClass; class_ids: string[]; onRun: (isRunning: boolean) => void };

/** The teacher may also run a rush on another device. */
const RUSH_EVENTS = [
  EventCode.rushBegun,
  EventCode.rushStopped,
  EventCode.rushClosed,
  EventCode.rushTaskBegun,
  EventCode.rushTaskStopped,
  EventCode.rushTaskClosed,
];

/** A rush from its settings over its run to its end, when the teacher rates who took part. */
export function useRush<Kind extends Rush, Settings>(
  kind: RushKind<Kind, Settings>,
  { liveClass, onRun }: RushTabProps,
) {
  const place = { group_id: liveClass.group_id, course_id: liveClass.id };
  const list = useQuery(kind.list, { group_id: place.group_id }, { staleOn: RUSH_EVENTS, group_id: place.group_id });
  const [run, setRun] = useState<{ rush: Kind & InClass; deadline?: number; stage: 'running' | 'stopping' | 'over' }>();
  /** Hidden from the list until it is reloaded. */
  const [closedId, setClosedId] = useState<string>();
  const isStopping = useRef(false);
  const { busy, submit } = useSubmit();
  const isRunning = run !== undefined;
  const resumable = latestOpenRush(list.data?.filter(({ id }) => id !== closedId) ?? [], place.course_id);
  const runNow = list.data?.find(({ id }) => id === run?.rush.id);
  // The teacher may have stopped or closed it on another device.
  useEffect(() => {
    if (!runNow) return;
    if (isClosed(runNow)) setRun(undefined);
    else if (isStopped(runNow)) setRun((now) => now && { ...now, stage: 'over' });
  }, [runNow]);
  // An effect, so that a tab that was left before the response doesn't call it.
  useLayoutEffect(() => onRun(isRunning), [isRunning, onRun]);

  const enter = (rush: Kind, isNew: boolean) => {
    isStopping.current = false;
    const stage = isStopped(rush) ? 'over' : 'running';
    setRun({ rush: { ...place, ...rush }, deadline: kind.deadline(rush, isNew), stage });
  };
  // Called before the request: on a slow network students answer before its response.
  const clearTakers = () => dispatch(ImActions.setIMRushAnswers([]));

  /** The timer, the last free place and the teacher may call it: only the first call counts. A failed request doesn't stop it. */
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
    /** one that was left while it was running, or before everybody was rated */
    resumable,
    /** set if the list could not be loaded */
    reloadList: list.failed ? list.retry : undefined,
    start: (settings: Settings) =>
      submit(async () => {
        clearTakers();
        const answer = await kind.open({ ...place, ...settings });
        if (answer?.success && answer.data) return enter(answer.data, true);
        // If only the response was lost, the list contains the new rush.
        const listed = answer ? undefined : await kind.list({ group_id: place.group_id });
        const latest = listed?.success ? latestOpenRush(listed.data, place.course_id) : undefined;
        if (latest && latest.id !== resumable?.id) enter(latest, false);
        else list.retry();
      }),
    /** `before` is a request to send first, whatever its result. */
    resume: (rush: Kind, before?: () => Promise<unknown>) =>
      submit(async () => {
        await before?.();
        clearTakers();
        enter(rush, false);
      }),
    stop,
    close: () =>
      submit(async () => {
        if (!run) return;
        const answer = await kind.close(run.rush);
        // If it is still running, the settings offer to resume it.
        if (answer?.success) setClosedId(run.rush.id);
        setRun(undefined);
        list.retry();
      }),
  };
}
