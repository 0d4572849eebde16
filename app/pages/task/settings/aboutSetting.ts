/*
 * Turns one field of a task's settings into the pair of texts shown in a question about it: the
 * label from the pages and the formatted value. The outer call takes the schemes and groups of the
 * course, which only the assigned groups need; the function it returns takes a field and the
 * settings. Chosen options become their labels, times go through showDate, and a field not in use
 * gives undefined.
 */
import { showDate } from '#/domain/dates';
import type { About } from '#/domain/formVersions';
import { lastPhase, type QuesTaskSettings } from '#/domain/taskSettings';
import type { Grouping } from '#/domain/taskSettingsTargets';
import { isInUse } from '#/domain/taskSettingsVersions';
import { MarkModePicker, ReviewTypePicker, TaskTypePicker } from './pickers';

/**
 * A value without an option gives an empty text instead of failing: in MarkModePicker, 4 gives
 * 学生互评 and 9 gives ''.
 */
const labelIn = <Value>(options: { label: string; value: Value }[], chosen: Value) =>
  options.find(({ value }) => value === chosen)?.label ?? '';

/**
 * What the pages call a setting and show in it, for a question about it. Two who change a yes or no can't differ about it.
 */
export const aboutSetting =
  ({ schemas, groups }: Grouping): About<QuesTaskSettings> =>
  (field, settings) => {
    if (!isInUse(field, settings)) return;
    const { markMode, subgroupSchemasId, selectGroups } = settings;
    switch (field) {
      case 'taskType':
        return ['任务类型', labelIn(TaskTypePicker, settings.taskType)];
      case 'startDate':
        return ['开始时间', showDate(settings.startDate)];
      case 'endDate':
        return ['截止时间', showDate(settings.endDate)];
      case 'repeatTime':
        return ['允许提交次数', String(settings.repeatTime)];
      case 'reviewType':
        return ['评阅结果', labelIn(ReviewTypePicker, settings.reviewType)];
      case 'intervalDate':
        return ['公布时间', showDate(settings.intervalDate)];
      case 'limitTime':
        return ['答题时长', `${settings.limitTime}分钟`];
      case 'markMode':
        return ['评阅方式', labelIn(MarkModePicker, markMode)];
      case 'markEndTime':
        return [`${lastPhase(markMode)}截止时间`, showDate(settings.markEndTime)];
      case 'markWeight':
        return [`未${lastPhase(markMode)}惩罚`, `${settings.markWeight}%`];
      case 'markCount':
        return ['互评份数', String(settings.markCount)];
      case 'selectGroups': {
        // If no scheme has this id, the title is empty, and trim removes the space left before the
        // group names.
        const scheme = schemas.find(({ id }) => id === subgroupSchemasId)?.title ?? '';
        // The names follow the order of the course's lists, not the order of selection, and
        // selected ids that are not in these lists are dropped.
        const chosen = groups.flatMap(({ data }) => data).filter(({ id }) => selectGroups.includes(id));
        return ['分配对象', `${scheme} ${chosen.map(({ group_name }) => group_name).join('、')}`.trim()];
      }
    }
  };
