/*
 * Lets the user pick a date, and optionally a time, on wheels in a bottom sheet. `show` stores the
 * request and its start time, which opens the sheet and mounts `Wheels`. Each turn of a wheel goes
 * at once into a ref that `confirm` reads, while the wheels themselves are rendered anew only
 * after a pause. Confirming applies the parts to the start time, calls `onChange` and closes;
 * cancelling just closes.
 */
import type { Dayjs } from 'dayjs';
import { type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { baseStyles, colors } from '#/assets/theme';
import { type DateLike, readDate } from '#/domain/dates';
import { BUTTON_TYPE, Button } from '../basics/Button';
import { LineSeparator } from '../basics/LineSeparator';
import { MainTitle } from '../basics/Text';
import { Sheet } from '../dialogs/Sheet';
import { Wheel, WheelHighlight } from './Wheel';

type Request<Field> = {
  /** the initial date; now if left out */
  value?: DateLike | null;
  /** passed to `onChange` with the date, so that one picker can serve a whole form */
  field?: Field;
  mode?: 'date' | 'datetime';
  title?: string;
};
export type CustomDatePickerRef<Field = string> = { show(request?: Request<Field>): void; hide(): void };
type CustomDatePickerProps<Field> = {
  onChange?: (field: Field, date: Date) => void;
  ref?: Ref<CustomDatePickerRef<Field>>;
};

/**
 * `month` counts from 0, as in `Date`, but `day` from 1.
 */
type DateParts = { year: number; month: number; day: number; hour: number; minute: number };
const toParts = (date: Dayjs): DateParts => ({
  year: date.year(),
  month: date.month(),
  day: date.date(),
  hour: date.hour(),
  minute: date.minute(),
});
/**
 * Day 0 of the following month is the last day of this one: for February 2026, `new Date(2026, 2,
 * 0)` is the 28th.
 */
const daysInMonth = ({ year, month }: DateParts) => new Date(year, month + 1, 0).getDate();

const YEAR_RANGE = 50;
const labels = (length: number, text: (index: number) => string) => Array.from({ length }, (_, index) => text(index));

export function CustomDatePicker<Field extends string>({ onChange = () => {}, ref }: CustomDatePickerProps<Field>) {
  // Undefined while closed. That also unmounts `Wheels`, so the next opening builds them from its
  // own start time.
  const [request, setRequest] = useState<Request<Field> & { start: Dayjs }>();
  // The latest choice, kept in a ref because turning a wheel need not render the sheet, and
  // `confirm` must see it even before the wheels have settled.
  const parts = useRef<DateParts>(undefined);
  const hide = () => setRequest(undefined);
  useImperativeHandle(ref, () => ({
    show: ({ value, ...rest } = {}) => {
      // The sheet opens where the keyboard would be.
      Keyboard.dismiss();
      // Null, an empty string and 0 mean now, and so does a value that can't be read as a date.
      const date = readDate(value || Date.now());
      const start = date.isValid() ? date : readDate(Date.now());
      parts.current = toParts(start);
      setRequest({ ...rest, start });
    },
    hide,
  }));

  const confirm = () => {
    if (!request || !parts.current) return;
    const { year, month, day, hour, minute } = parts.current;
    // Built on the start time, so the seconds, which no wheel shows, are kept. Going to the 1st
    // first means that no step in between meets a day its month lacks; then the 31st with February
    // 2026 becomes min(31, 28) = 28.
    const date = request.start
      .date(1)
      .year(year)
      .month(month)
      .date(Math.min(day, daysInMonth(parts.current)))
      .hour(hour)
      .minute(minute);
    onChange(request.field ?? ('' as Field), date.toDate());
    hide();
  };
  const title = request?.title ?? '';
  return (
    <Sheet open={Boolean(request)} onClose={hide} label={title || '选择日期'}>
      <View style={styles.top}>
        <Button text="取消" type={BUTTON_TYPE.CLEAR} style={styles.button} textStyle={styles.blue} onPress={hide} />
        <MainTitle title={title} numberOfLines={1} style={styles.title} />
        <Button text="确定" type={BUTTON_TYPE.CLEAR} style={styles.button} textStyle={styles.blue} onPress={confirm} />
      </View>
      <LineSeparator />
      {request && (
        <Wheels
          start={request.start}
          hasTime={request.mode === 'datetime'}
          onChange={(next) => {
            parts.current = next;
          }}
        />
      )}
    </Sheet>
  );
}

type WheelsProps = { start: Dayjs; hasTime: boolean; onChange: (parts: DateParts) => void };

/**
 * Works on two copies of the date: `parts` follows every scroll and is what the parent gets,
 * `settled` decides which rows and positions are rendered.
 */
function Wheels({ start, hasTime, onChange }: WheelsProps) {
  const parts = useRef(toParts(start));
  // Updated only when the wheels stop: scrolling past a short month must not shorten the list of days.
  const [settled, setSettled] = useState(() => toParts(start));
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  // Closing the sheet within the pause would otherwise leave a timer that updates an unmounted
  // component.
  useEffect(() => () => clearTimeout(timer.current), []);

  // Reports the change immediately, but restarts the 150 ms pause, so `settled` catches up only
  // once no wheel has moved for that long.
  const update = (change: Partial<DateParts>) => {
    parts.current = { ...parts.current, ...change };
    onChange(parts.current);
    clearTimeout(timer.current);
    timer.current = setTimeout(() => setSettled(parts.current), 150);
  };
  // Taken from the start time and not from the chosen year, so the rows stay put while turning. A
  // start in 2026 offers 1976 to 2076, 101 rows with 2026 in the middle.
  const firstYear = start.year() - YEAR_RANGE;
  // The day's position is limited to the rows there are: a settled 31st in a month of 28 days
  // selects index 27.
  return (
    <View style={styles.wheels}>
      <Wheel
        label="年"
        items={labels(2 * YEAR_RANGE + 1, (index) => `${firstYear + index}年`)}
        index={settled.year - firstYear}
        onChange={(index) => update({ year: firstYear + index })}
      />
      <Wheel
        label="月"
        items={labels(12, (index) => `${index + 1}月`)}
        index={settled.month}
        onChange={(month) => update({ month })}
      />
      <Wheel
        label="日"
        items={labels(daysInMonth(settled), (index) => `${index + 1}日`)}
        index={Math.min(settled.day, daysInMonth(settled)) - 1}
        onChange={(index) => update({ day: index + 1 })}
      />
      {hasTime && (
        <>
          <Wheel
            label="时"
            items={labels(24, (hour) => `${hour}时`)}
            index={settled.hour}
            onChange={(hour) => update({ hour })}
          />
          <Wheel
            label="分"
            items={labels(60, (minute) => `${minute}分`)}
            index={settled.minute}
            onChange={(minute) => update({ minute })}
          />
        </>
      )}
      <WheelHighlight />
    </View>
  );
}

const styles = StyleSheet.create({
  top: baseStyles.row_hsb_vc,
  button: { width: 80, height: 48 },
  blue: { color: colors.BLUE },
  title: { flex: 1, textAlign: 'center' },
  wheels: { flexDirection: 'row', paddingHorizontal: 12 },
});
