import { showDate } from './dates';
import { baseOf, type Joined, joinVersions, type Versions } from './formVersions';
import { isSame } from './json';
import { isMarkedByStudents, MarkMode, marksTooEarly, type QuesTaskSettings, Review } from './taskSettings';
import { period } from './validate';

const times: (keyof QuesTaskSettings)[] = ['startDate', 'endDate', 'intervalDate', 'markEndTime'];
/** The user sees no more of a time than its minute. */
const sameSetting = (one: unknown, other: unknown, field: keyof QuesTaskSettings) =>
  times.includes(field) ? showDate(one as string) === showDate(other as string) : isSame(one, other);

const targetFields = ['subgroupSchemasId', 'selectGroups'] as const;

/** Some settings count only beside others, and don't show else: then rules may have changed them, but not the user. */
export function isInUse(field: keyof QuesTaskSettings, settings: QuesTaskSettings) {
  if (field === 'intervalDate') return settings.reviewType === Review.timed;
  if (field === 'limitTime') return settings.isLimitTime;
  if (field === 'markEndTime' || field === 'markWeight') return isMarkedByStudents(settings.markMode);
  return field === 'markCount' || field === 'scoreType' ? settings.markMode === MarkMode.peers : true;
}

/** The settings of a task that several teachers change. Each scheme has groups of its own, so that both go together. */
export function joinSettings(versions: Versions<QuesTaskSettings>): Joined<QuesTaskSettings> {
  const { mine: all, now } = versions;
  const opened = baseOf(versions, sameSetting);
  const unused = (Object.keys(all) as (keyof QuesTaskSettings)[]).filter((field) => !isInUse(field, all));
  const mine = { ...all, ...Object.fromEntries(unused.map((field) => [field, opened[field]])) };
  const { form, both } = joinVersions({ opened, mine, now }, sameSetting);
  const target = ({ subgroupSchemasId, selectGroups }: QuesTaskSettings) => ({ subgroupSchemasId, selectGroups });
  if (mine.subgroupSchemasId === now.subgroupSchemasId) return { form, both };
  const isMine = !isSame(target(opened), target(mine));
  const isTheirs = !isSame(target(opened), target(now));
  return {
    form: { ...form, ...target(isMine ? mine : now) },
    both: [...both.filter((field) => field !== 'subgroupSchemasId'), ...(isMine && isTheirs ? targetFields : [])],
  };
}

const problemOf = (settings: QuesTaskSettings) =>
  period('endDate', settings) ??
  marksTooEarly(settings) ??
  (isMarkedByStudents(settings.markMode) && settings.reviewType === Review.handedIn
    ? '设置学生自评或互评时，无法选择提交后公布答案'
    : undefined);

/** Why what two people have set doesn't go together, though either was fine. */
export const clash = (joined: QuesTaskSettings, ...before: QuesTaskSettings[]) =>
  before.some(problemOf) ? undefined : problemOf(joined);
