import { useEffect, useRef, useState } from 'react';
import { useQuery } from '#/components';
import { ALLOWED, BY_CODE, BY_TAP, FOR_GOOD } from '#/domain/checkIns';
import type { CheckIn, CheckInSettings } from '#/domain/records';
import { enqueue } from '#/flows/queue';
import { HomeApi } from '#/net/api';

const POLL = 5000;

type Opened = CheckIn & { group_id: string; course_id: string };
type CodeSettings = { is_allow_code: number; refresh_second: number };

/** The code of a check-in that is running and how students may use it, as it changes here, by itself and on the computer. */
export function useCheckInSettings({ id: register_id, group_id, course_id, ...checkIn }: Opened, isNew: boolean) {
  const place = { group_id, course_id, register_id };
  const isByTap = checkIn.sign_in_type === BY_TAP;
  const [settings, setSettings] = useState<CheckInSettings>({
    sign_in_type: checkIn.sign_in_type,
    code: checkIn.code,
    refresh_second: checkIn.refresh_second || FOR_GOOD,
    is_allow_code: isNew && !isByTap ? ALLOWED : checkIn.is_allow_code,
  });
  /** What is known by now, for changes that begin before the one before them shows. */
  const latest = useRef(settings);
  const learn = (news: CheckInSettings) => {
    latest.current = { ...latest.current, ...news };
    setSettings(latest.current);
  };
  const codeSettings = ({ is_allow_code = ALLOWED, refresh_second = FOR_GOOD }: CheckInSettings) => ({
    is_allow_code,
    refresh_second,
  });

  /** Counts where a change begins and ends: what the school said before tells the settings as they were. */
  const changes = useRef(0);
  const read = async (fields: typeof place) => {
    const before = changes.current;
    const answer = await HomeApi.queryRegisterCode(fields);
    if (answer?.success && before === changes.current) learn(answer.data);
    return answer;
  };
  const [isRead, setRead] = useState(!isNew && !isByTap);
  useQuery(read, isRead ? place : undefined, { every: POLL });

  const change = async (wanted: Partial<CodeSettings> & { sign_in_type?: number }) => {
    changes.current++;
    const period = wanted.refresh_second?.toString();
    const answer = await HomeApi.registerSetting({ register_id, ...wanted, refresh_second: period });
    changes.current++;
    if (answer?.success) learn({ ...wanted, ...answer.data });
    return answer?.success ?? false;
  };
  /** A new check-in is still sending its first settings when the teacher changes them. */
  const afterOthers = (work: () => Promise<void>) => enqueue(`settings of ${register_id}`, work);
  const changeCode = (wanted: Partial<CodeSettings>) =>
    afterOthers(async () => {
      // The change before may have done without a code.
      if (latest.current.sign_in_type === BY_TAP) return;
      if (!(await change({ ...codeSettings(latest.current), ...wanted }))) return;
      const answer = await HomeApi.registerQRCode(place);
      if (answer?.success) learn(answer.data);
    });
  const changeWay = (sign_in_type: typeof BY_CODE | typeof BY_TAP) =>
    afterOthers(async () => {
      if (await change({ sign_in_type }))
        setRead(sign_in_type === BY_CODE && codeSettings(latest.current).is_allow_code === ALLOWED);
    });

  // biome-ignore lint/correctness/useExhaustiveDependencies: once, when the check-in begins
  useEffect(() => {
    if (isNew && !isByTap) void changeCode({}).finally(() => setRead(true));
  }, []);

  return { settings: { ...settings, ...codeSettings(settings) }, changeCode, changeWay };
}
