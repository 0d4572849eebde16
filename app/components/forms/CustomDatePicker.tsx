import type { Dayjs } from 'dayjs';
import { type Ref, useEffect, useImperativeHandle, useRef, useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { baseStyles, colors } from '#/assets/theme';
import { type DateLike, readDate } from '#/domain/dates';
import { BUTTON_TYPE, Button } from '../basics/Button';
import { LineSeparator } from '../basics/LineSeparator';
import { MainTitle } from '../basics/Text';
import { Sheet } from '../dialogs/Sheet';
import { Wheel, WheelMark } from './Wheel';

type Request<Field> = {
  /** the date to start from; the present time when left out */
  value?: DateLike | null;
  /** handed back with the date, so that one picker can serve a whole form */
  field?: Field;
  mode?: 'date' | 'datetime';
  title?: string;
};
export type CustomDatePickerRef<Field = string> = { show(request?: Request<Field>): void; hide(): void };
type CustomDatePickerProps<Field> = {
  onChange?: (field: Field, date: Date) => void;
  ref?: Ref<CustomDatePickerRef<Field>>;
};

type Picked = { year: number; month: number; day: number; hour: number; minute: number };
const take = (date: Dayjs): Picked => ({
  year: date.year(),
  month: date.month(),
  day: date.date(),
  hour: date.hour(),
  minute: date.minute(),
});
const daysOf = ({ year, month }: Picked) => new Date(year, month + 1, 0).getDate();

const YEARS = 50;
const range = (length: number, text: (index: number) => string) => Array.from({ length }, (_, index) => text(index));

export function CustomDatePicker<Field extends string>({ onChange = () => {}, ref }: CustomDatePickerProps<Field>) {
  const [request, setRequest] = useState<Request<Field> & { start: Dayjs }>();
  const picked = useRef<Picked>(undefined);
  const hide = () => setRequest(undefined);
  useImperativeHandle(ref, () => ({
    show: ({ value, ...rest } = {}) => {
      Keyboard.dismiss();
      const date = readDate(value || Date.now());
      const start = date.isValid() ? date : readDate(Date.now());
      picked.current = take(start);
      setRequest({ ...rest, start });
    },
    hide,
  }));

  const confirm = () => {
    if (!request || !picked.current) return;
    const { year, month, day, hour, minute } = picked.current;
    const date = request.start
      .date(1)
      .year(year)
      .month(month)
      .date(Math.min(day, daysOf(picked.current)))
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
          time={request.mode === 'datetime'}
          onTurn={(next) => {
            picked.current = next;
          }}
        />
      )}
    </Sheet>
  );
}

type WheelsProps = { start: Dayjs; time: boolean; onTurn: (picked: Picked) => void };

function Wheels({ start, time, onTurn }: WheelsProps) {
  const picked = useRef(take(start));
  // The columns follow once the wheels rest: a month that merely passes by doesn't shorten the list of days.
  const [rested, setRested] = useState(() => take(start));
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);

  const turn = (change: Partial<Picked>) => {
    picked.current = { ...picked.current, ...change };
    onTurn(picked.current);
    clearTimeout(timer.current);
    timer.current = setTimeout(() => setRested(picked.current), 150);
  };
  const firstYear = start.year() - YEARS;
  return (
    <View style={styles.wheels}>
      <Wheel
        label="年"
        items={range(2 * YEARS + 1, (index) => `${firstYear + index}年`)}
        index={rested.year - firstYear}
        onTurn={(index) => turn({ year: firstYear + index })}
      />
      <Wheel
        label="月"
        items={range(12, (index) => `${index + 1}月`)}
        index={rested.month}
        onTurn={(month) => turn({ month })}
      />
      <Wheel
        label="日"
        items={range(daysOf(rested), (index) => `${index + 1}日`)}
        index={Math.min(rested.day, daysOf(rested)) - 1}
        onTurn={(index) => turn({ day: index + 1 })}
      />
      {time && (
        <>
          <Wheel
            label="时"
            items={range(24, (hour) => `${hour}时`)}
            index={rested.hour}
            onTurn={(hour) => turn({ hour })}
          />
          <Wheel
            label="分"
            items={range(60, (minute) => `${minute}分`)}
            index={rested.minute}
            onTurn={(minute) => turn({ minute })}
          />
        </>
      )}
      <WheelMark />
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
