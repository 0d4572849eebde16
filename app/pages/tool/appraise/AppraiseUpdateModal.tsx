/*
 * Holds a copy of an activity's settings while they are edited, and hands only the changed fields
 * to the page. Picked dates pass a check of the whole period before they enter the form. The page
 * closes the form by removing it after a success, so a refused change leaves the input in place.
 */
import { useRef } from 'react';
import { StyleSheet, View } from 'react-native';
import {
  CheckCircleItem,
  CustomDatePicker,
  type CustomDatePickerRef,
  CustomTextArea,
  Desc,
  ModalCard,
  SettingItem,
  Title,
  useChanges,
  useForm,
  useSubmit,
} from '#/components';
import { type Appraisal, type AppraisalSettings, settingsOf } from '#/domain/appraise';
import { formatDate, readDate } from '#/domain/dates';
import { isEmpty } from '#/domain/json';
import { checkPeriod } from '#/feedback/checks';
import { schoolNow } from '#/platform/clock';

/**
 * The values are sent to the server as `score_type`; the texts are only shown.
 */
const SCORE_TYPES = [
  { value: 1, text: '平均分' },
  { value: 2, text: '去掉一个最高分、最低分后的平均分' },
];

/**
 * Tells the single date picker which of the two fields it is editing, and comes back with the
 * picked date.
 */
type Time = 'start_time' | 'end_time';
type AppraiseUpdateModalProps = {
  item: Appraisal;
  onCancel: () => void;
  /**
   * Receives only the fields that differ, so that a setting changed by a colleague in the meantime
   * is not overwritten with the old value from this form.
   */
  onChange: (changes: Partial<AppraisalSettings>) => Promise<unknown>;
};

/** Edits the settings of an activity. The form stays open until the server has accepted them. */
export function AppraiseUpdateModal({ item, onCancel, onChange }: AppraiseUpdateModalProps) {
  const [form, setField] = useForm(settingsOf(item));
  const { changes, markSent } = useChanges(form);
  const { busy, submit } = useSubmit();
  const picker = useRef<CustomDatePickerRef<Time>>(null);

  // With a period from 08:00 to 10:00, picking 09:00 as the end checks 08:00 to 09:00, and picking
  // 09:00 as the start checks 09:00 to 10:00.
  const onPick = (field: Time, date: Date) => {
    // The form keeps times as text in this format, so the picked date is converted before it is
    // compared or stored.
    const picked = readDate(date).format('YYYY-MM-DD HH:mm:ss');
    const isStart = field === 'start_time';
    const period = { startDate: isStart ? picked : form.start_time, endDate: isStart ? form.end_time : picked };
    // Only the check of the end receives the school's current time. The start of an activity that
    // is already running lies in the past, and must not stand in the way of other changes.
    const isValid = isStart ? checkPeriod('startDate', period) : checkPeriod('endDate', period, schoolNow());
    // A refused date leaves the previous one in the form.
    if (isValid) setField(field)(picked);
  };
  const send = () => {
    // Runs before the request, so the mark is set whether or not the server accepts the changes.
    markSent();
    return onChange(changes);
  };
  const timeRow = (field: Time, title: string) => (
    <SettingItem
      title={`${title}:`}
      extra={formatDate(form[field])}
      onPress={() => picker.current?.show({ field, title, value: form[field], mode: 'datetime' })}
    />
  );
  return (
    <ModalCard
      title="修改评价设置"
      isUnsaved={!isEmpty(changes)}
      busy={busy}
      onCancel={onCancel}
      onSubmit={() => submit(send)}
    >
      <SettingItem title="评价活动名称:" arrow={false}>
        <CustomTextArea
          height={75}
          value={form.name}
          placeholder="请输入评价活动名称"
          onChangeText={setField('name')}
          marginBottom={6}
        />
      </SettingItem>
      {timeRow('start_time', '开始时间')}
      {timeRow('end_time', '截止时间')}
      <SettingItem title="计分方式:" arrow={false} last>
        <View style={styles.choices}>
          {SCORE_TYPES.map(({ value, text }) => (
            <CheckCircleItem
              key={value}
              checked={form.score_type === value}
              aria-label={text}
              style={styles.choice}
              onPress={() => setField('score_type')(value)}
            >
              <Title title={text} style={styles.text} />
            </CheckCircleItem>
          ))}
          <Desc text="*教师、助教均可参与评价并计分" style={styles.note} />
        </View>
      </SettingItem>
      <CustomDatePicker ref={picker} onChange={onPick} />
    </ModalCard>
  );
}

const styles = StyleSheet.create({
  choices: { gap: 12, paddingBottom: 8 },
  choice: { justifyContent: 'flex-start' },
  text: { flexShrink: 1 },
  note: { textAlign: 'right' },
});
