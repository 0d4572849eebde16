import type { Dayjs } from 'dayjs';
import { useRef } from 'react';
import { CustomDatePicker, type CustomDatePickerRef, Desc, SelectRow, SettingItem } from '#/components';
import { getCourseJoinTypeDesc, getCoursePublicTypeDesc, JOIN_TYPES, PUBLIC_TYPES } from '#/domain/courses';
import { readDate, showDate } from '#/domain/dates';
import { checkPeriod } from '#/feedback/checks';

/* The rows of a course's form, wherever it is filled in. */

export const today = () => readDate(Date.now()).startOf('day');

type Dates = { startDate?: Dayjs; endDate?: Dayjs };
type PeriodRowsProps = Dates & {
  disabled?: boolean;
  last?: boolean;
  /** is told only of other dates, and only of those that fit */
  onChange: (field: keyof Dates, date: Dayjs) => void;
};

/** From when until when the course runs, in whole days. */
export function PeriodRows({ startDate, endDate, disabled, last, onChange }: PeriodRowsProps) {
  const picker = useRef<CustomDatePickerRef<keyof Dates>>(null);
  /** Others may change the date while the picker shows. */
  const before = useRef<Dayjs>(undefined);
  const dates = { startDate, endDate };
  const pick = (chosen: keyof Dates, date: Date) => {
    const day = chosen === 'startDate' ? readDate(date).startOf('day') : readDate(date).endOf('day');
    if (before.current?.isSame(day, 'day')) return;
    if (checkPeriod(chosen, { ...dates, [chosen]: day }, today())) onChange(chosen, day);
  };
  const row = (title: string, field: keyof Dates, isLast?: boolean) => (
    <SettingItem
      title={title}
      isRequired
      last={isLast}
      disabled={disabled}
      extra={showDate(dates[field], 'YYYY-MM-DD')}
      onPress={() => {
        before.current = dates[field];
        picker.current?.show({ field, title, value: before.current });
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
  /** stands behind the name */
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
  failed: boolean;
  refresh: () => void;
  placeholder?: string;
  disabled?: boolean;
  onValueChange: (value: string) => void;
};

/** A school, stage or term: what there is to choose from has to be loaded first. */
export const PlaceRow = ({ busy, failed, refresh, placeholder, ...row }: PlaceRowProps) =>
  failed ? (
    <SettingItem title={row.name} extra="加载失败，重新加载" onPress={refresh} />
  ) : (
    <SelectRow placeholder={busy ? '加载中' : placeholder} {...row} />
  );
