/*
 * Shows the dates, types and place of a course as rows that keep no form values: each gets its
 * value as a prop and reports a change through a callback. Dates are normalised and checked before
 * they are reported; the other rows hand their props on to a select row.
 */
import type { Dayjs } from 'dayjs';
import { useRef } from 'react';
import { CustomDatePicker, type CustomDatePickerRef, Desc, SelectRow, SettingItem } from '#/components';
import { getCourseJoinTypeDesc, getCoursePublicTypeDesc, JOIN_TYPES, PUBLIC_TYPES } from '#/domain/courses';
import { formatDate, readDate } from '#/domain/dates';
import { checkPeriod } from '#/feedback/checks';
import { schoolNow } from '#/platform/clock';

/* The rows of a course's form, wherever it is filled in. */

export const today = () => readDate(schoolNow()).startOf('day');

type Dates = { startDate?: Dayjs; endDate?: Dayjs };
type PeriodRowsProps = Dates & {
  disabled?: boolean;
  last?: boolean;
  /** called only with a changed and valid date */
  onChange: (field: keyof Dates, date: Dayjs) => void;
};

/** The first and last day of a course. */
export function PeriodRows({ startDate, endDate, disabled, last, onChange }: PeriodRowsProps) {
  // One picker serves both rows: `show` hands it the field, which comes back in `pick`.
  const picker = useRef<CustomDatePickerRef<keyof Dates>>(null);
  /** The date when the picker opened, since others may change it meanwhile. */
  const initialDate = useRef<Dayjs>(undefined);
  const dates = { startDate, endDate };
  const pick = (changedField: keyof Dates, date: Date) => {
    // The period covers whole days: 2026-03-05 becomes 00:00 as the start but 23:59:59.999 as the
    // end, so the last day still counts.
    const day = changedField === 'startDate' ? readDate(date).startOf('day') : readDate(date).endOf('day');
    // Choosing the day that was already set reports nothing. Without an initial date the
    // comparison gives undefined and the pick goes on.
    if (initialDate.current?.isSame(day, 'day')) return;
    // The check sees the new date together with the other field's current one. If it fails,
    // nothing is reported and the row keeps its old date.
    if (checkPeriod(changedField, { ...dates, [changedField]: day }, today())) onChange(changedField, day);
  };
  // Called as a function, not used as a component: that would be a new type on each render and
  // remount the rows.
  const row = (title: string, field: keyof Dates, isLast?: boolean) => (
    <SettingItem
      title={title}
      isRequired
      last={isLast}
      disabled={disabled}
      extra={formatDate(dates[field], 'YYYY-MM-DD')}
      onPress={() => {
        initialDate.current = dates[field];
        picker.current?.show({ field, title, value: initialDate.current });
      }}
    />
  );
  return (
    <>
      {row('开始时间', 'startDate')}
      {row('截止时间', 'endDate', last)}
      <CustomDatePicker ref={picker} onChange={pick} />
    </>
  );
}

type TypeRowProps = {
  /** added to the title */
  note?: string;
  value?: number;
  disabled?: boolean;
  onValueChange: (value: number) => void;
};

export const JoinTypeRow = ({ note = '', value, ...row }: TypeRowProps) => (
  <SelectRow
    name="加入方式"
    title={`加入方式${note}`}
    isRequired
    placeholder="请选择"
    data={JOIN_TYPES}
    value={value}
    {...row}
  >
    <Desc text={getCourseJoinTypeDesc(value)} />
  </SelectRow>
);

export const PublicTypeRow = ({ note = '', value, ...row }: TypeRowProps) => (
  <SelectRow
    name="公开范围"
    title={`公开范围${note}`}
    isRequired
    placeholder="请选择"
    data={PUBLIC_TYPES}
    value={value}
    {...row}
  >
    <Desc text={getCoursePublicTypeDesc(value)} />
  </SelectRow>
);

type PlaceRowProps = {
  name: string;
  data: { label: string; value: string }[];
  value?: string;
  busy: boolean;
  /**
   * Comes before `busy` and `disabled`: the row then offers nothing but `refresh`.
   */
  failed: boolean;
  refresh: () => void;
  placeholder?: string;
  disabled?: boolean;
  onValueChange: (value: string) => void;
};

/** A school, stage or term. Its options have to load first. */
export const PlaceRow = ({ busy, failed, refresh, placeholder, ...row }: PlaceRowProps) =>
  failed ? (
    <SettingItem title={row.name} extra="加载失败，重新加载" onPress={refresh} />
  ) : (
    <SelectRow placeholder={busy ? '加载中' : placeholder} {...row} />
  );
