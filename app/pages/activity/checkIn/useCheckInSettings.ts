import { useEffect, useRef, useState } from 'react';
import { useQuery } from '#/components';
import { BY_CODE, BY_TAP, NEVER_REFRESHES, TYPED_CODE_ALLOWED } from '#/domain/checkIns';
import type { CheckIn, CheckInSettings } from '#/domain/records';
import { HomeApi } from '#/net/api';
import { enqueue } from '#/net/queue';

const POLL_MS = 5000;

type OpenCheckIn = CheckIn & { group_id: string; course_id: string };
type CodeSettings = { is_allow_code: number; refresh_second: number };

/** The code and settings of a running check-in. They also change on the server: codes expire, and a teacher may edit them on a computer. */
export function useCheckInSettings({ id: register_id, group_id, course_id, ...checkIn }: OpenCheckIn, isNew: boolean) {
  const place = { group_id, course_id, register_id };
  const isByTap = checkIn.sign_in_type === BY_TAP;
  const [settings, setSettings] = useState<CheckInSettings>({
    sign_in_type: checkIn.sign_in_type,
    code: checkIn.code,
    refresh_second: checkIn.refresh_second || NEVER_REFRESHES,
    is_allow_code: isNew && !isByTap ? TYPED_CODE_ALLOWED : checkIn.is_allow_code,
  });
  /** The latest settings, for changes that start before the previous one has rendered. */
  const latest = useRef(settings);
  const mergeSettings = (changed: CheckInSettings) => {
    latest.current = { ...latest.current, ...changed };
    setSettings(latest.current);
  };
  const codeSettings = ({ is_allow_code = TYPED_CODE_ALLOWED, refresh_second = NEVER_REFRESHES }: CheckInSettings) => ({
    is_allow_code,
    refresh_second,
  });

  /** Incremented when a change starts and when it ends: responses to earlier requests are stale. */
  const changeCount = useRef(0);
  const load = async (fields: typeof place) => {
    const before = changeCount.current;
    const answer = await HomeApi.queryRegisterCode(fields);
    if (answer?.success && before === changeCount.current) mergeSettings(answer.data);
    return answer;
  };
  const [isPolling, setPolling] = useState(!isNew && !isByTap);
  useQuery(load, isPolling ? place : undefined, { pollMs: POLL_MS });

  const change = async (changed: Partial<CodeSettings> & { sign_in_type?: number }) => {
    changeCount.current++;
    const period = changed.refresh_second?.toString();
    const answer = await HomeApi.registerSetting({ register_id, ...changed, refresh_second: period });
    changeCount.current++;
    if (answer?.success) mergeSettings({ ...changed, ...answer.data });
    return answer?.success ?? false;
  };
  /** Changes are queued, since a new check-in may still be sending its initial settings. */
  const enqueueChange = (work: () => Promise<void>) => enqueue(`settings of ${register_id}`, work);
  const changeCode = (changed: Partial<CodeSettings>) =>
    enqueueChange(async () => {
      // The previous change may have switched to check-in without a code.
      if (latest.current.sign_in_type === BY_TAP) return;
      if (!(await change({ ...codeSettings(latest.current), ...changed }))) return;
      const answer = await HomeApi.registerQRCode(place);
      if (answer?.success) mergeSettings(answer.data);
    });
  const changeWay = (sign_in_type: typeof BY_CODE | typeof BY_TAP) =>
    enqueueChange(async () => {
      if (await change({ sign_in_type }))
        setPolling(sign_in_type === BY_CODE && codeSettings(latest.current).is_allow_code === TYPED_CODE_ALLOWED);
    });

  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the check-in begins
  useEffect(() => {
    if (isNew && !isByTap) void changeCode({}).finally(() => setPolling(true));
  }, []);

  return { settings: { ...settings, ...codeSettings(settings) }, changeCode, changeWay };
}
