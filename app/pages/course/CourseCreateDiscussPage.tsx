/*
 * Collects a discussion's topic, description and anonymity setting, plus a start and end time in a
 * sub-group, and creates it in the folder given by the route. All input lives in one form state:
 * typed text passes a length limit and picked times a period check before they are stored. A press
 * on the button runs the local checks, then a single submission that has the texts moderated and
 * dispatches one of two create actions, depending on isSubGroup. Moderation can write a filtered
 * text back into the form.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useRef } from 'react';
import { Keyboard, ScrollView, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { colors, sizes } from '#/assets/theme';
import {
  Button,
  CheckCircleItem,
  CustomDatePicker,
  type CustomDatePickerRef,
  CustomTextArea,
  Desc,
  Header,
  PageContainer,
  SettingItem,
  useChanges,
  useForm,
  useSubmit,
  useUnsaved,
} from '#/components';
import { MOOC } from '#/domain/courses';
import { readDate, timeRangeByTargetTime } from '#/domain/dates';
import { isEmpty } from '#/domain/json';
import { NodeType } from '#/domain/tree';
import { truncate, verifyNameIsSpecial } from '#/domain/validate';
import { checkPeriod, ensure, limitText } from '#/feedback/checks';
import { toast_info } from '#/feedback/toast';
import { passesModeration } from '#/net/moderation';
import { schoolNow } from '#/platform/clock';
import { currentScreen } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

/**
 * 7 * 24 * 60 = 10080 minutes, the distance from now to the default end.
 */
const WEEK_IN_MINUTES = 7 * 24 * 60;
/**
 * Each entry serves the placeholder, the limit message, the typing limit and moderation, so a
 * change here reaches all four. The keys must also be form fields.
 */
const texts = {
  name: { label: '讨论主题', max: 255 },
  description: { label: '讨论描述', max: 200 },
};
type Text = keyof typeof texts;
/**
 * These names are form keys and picker fields at once, which lets the picker's answer select the
 * field to set.
 */
type Time = 'startDate' | 'endDate';

/** Creates a discussion in a folder of the current course, or of one of its sub-groups. */
export default function CourseCreateDiscussPage({ route }: NativeStackScreenProps<Routes, 'courseCreateDiscuss'>) {
  const { isSubGroup, parent_id, schema_id = '', subgroup_id = '' } = route.params;
  // The course comes from the store, not from the route, so the discussion goes to whichever
  // course is current there.
  const { id: group_id = '', course_property } = useSelector(({ home }: RootState) => home.course);
  // The times are kept in the form for a discussion outside a sub-group too, but its request
  // leaves them out.
  const [form, setField] = useForm({
    name: '',
    description: '',
    startDate: readDate(schoolNow()),
    endDate: timeRangeByTargetTime(WEEK_IN_MINUTES, schoolNow()),
    open_anonymous_mode: false,
  });
  useUnsaved(!isEmpty(useChanges(form).changes));
  const { busy, submit } = useSubmit();
  const datePicker = useRef<CustomDatePickerRef<Time>>(null);

  // The new time is checked in a copy of the form, so a new start is compared with the stored end
  // and the other way round. If the check fails, nothing is set and the row keeps its old time.
  // Cutting to the second drops the milliseconds: 10:15:42.300 becomes 10:15:42.000.
  const onDateChange = (chosen: Time, date: Date) => {
    const time = readDate(date).startOf('second');
    // The start may lie in the past, but not the end.
    const present = chosen === 'endDate' ? schoolNow() : undefined;
    if (checkPeriod(chosen, { ...form, [chosen]: time }, present)) setField(chosen)(time);
  };

  // Filtered text comes in through the callback and so bypasses the limit on typing, which is why
  // it is cut here to the same maximum. It lands in the form, where the next press reads it.
  const isClean = (field: Text, text: string) => {
    const { label, max } = texts[field];
    return passesModeration(text, label, (filtered) => setField(field)(truncate(filtered, max)));
  };
  // The name, times and anonymity are read before the first await, so the request carries what the
  // form held at the press. The description is sent trimmed, the name as typed.
  const create = async () => {
    const { name, startDate, endDate, open_anonymous_mode } = form;
    const description = form.description.trim();
    // Must be taken before moderation is awaited: afterwards, another screen could be the current
    // one.
    const screen = currentScreen();
    // The name is checked first, and the description only once the name has passed. A description
    // of spaces trims to '' and skips moderation, as it is optional.
    if (!(await isClean('name', name)) || (description && !(await isClean('description', description)))) return;
    // The user may have left the form meanwhile: the flow would then close the screen on top.
    if (!screen.isOnTop()) return;
    const node = { type: NodeType.discussion, name, description, open_anonymous_mode };
    // Outside a sub-group no times are sent; instead the action is told whether the course is a
    // MOOC.
    if (!isSubGroup) {
      const isMooc = course_property === MOOC;
      return dispatchAsync(HomeActions.createGroupResource({ group_id, parent_id, node, isMooc }));
    }
    // toISOString writes UTC, so 08:00 in a UTC+8 zone is sent as 00:00Z of the same day.
    const times = { start_time: startDate.toISOString(), end_time: endDate.toISOString() };
    const place = { group_id, schema_id, subgroup_id, parent_id };
    return dispatchAsync(HomeActions.createSubResourceInSubgroup({ ...place, node: { ...node, ...times } }));
  };
  // The && stops at the first failed check, so the user gets one message at a time, and submit is
  // not reached unless both pass. A name made of spaces counts as empty.
  const handleSubmit = () => {
    Keyboard.dismiss();
    const isNamed =
      ensure(form.name.trim() !== '', '请输入讨论主题!', toast_info) &&
      ensure(!verifyNameIsSpecial(form.name), '讨论主题不能包含特殊字符（* \\ / : ? " < > 等）', toast_info);
    if (isNamed) submit(create);
  };

  // The limit is applied on each change, so the form holds what limitText returns, not the raw
  // input.
  const textArea = (field: Text, height: number) => {
    const { label, max } = texts[field];
    return (
      <CustomTextArea
        placeholder={`请输入${label}`}
        height={height}
        value={form[field]}
        onChangeText={(text) => setField(field)(limitText(text, max, `${label}不能超过${max}个字符`))}
      />
    );
  };
  // The field travels with the request to the picker and comes back as the first argument of
  // onDateChange. The end row must stay below the start row, because it is the one drawn as last.
  const timeRow = (title: string, field: Time) => (
    <SettingItem
      title={title}
      last={field === 'endDate'}
      extra={form[field].format('YYYY-MM-DD HH:mm')}
      onPress={() => datePicker.current?.show({ field, title, value: form[field], mode: 'datetime' })}
    />
  );
  // Both time rows share the one picker, which sits outside the scrolling area and is reached
  // through the ref. Anonymity can be switched in two ways: touching the row negates the stored
  // value, while the check box passes its own value to the setter.
  return (
    <PageContainer busy={busy}>
      <Header title="创建讨论" />
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.form}>
        <View style={styles.block}>
          <SettingItem title="讨论主题（必填）" isRequired arrow={false} style={styles.text}>
            {textArea('name', 64)}
          </SettingItem>
          <SettingItem title="讨论描述" arrow={false} last style={styles.text}>
            {textArea('description', 100)}
          </SettingItem>
        </View>
        {isSubGroup && (
          <View style={styles.block}>
            {timeRow('开始时间', 'startDate')}
            {timeRow('截止时间', 'endDate')}
          </View>
        )}
        <View style={styles.block}>
          <SettingItem
            title="允许匿名发帖"
            arrow={false}
            last
            style={styles.text}
            onTouchBeside={() => setField('open_anonymous_mode')(!form.open_anonymous_mode)}
            extra={
              <CheckCircleItem
                isCircle={false}
                size={20}
                aria-label="允许匿名发帖"
                checked={form.open_anonymous_mode}
                onPress={setField('open_anonymous_mode')}
              />
            }
          >
            <Desc text="*勾选后允许匿名发帖，否则只能实名参与讨论；该设置在讨论创建后不可更改" />
          </SettingItem>
        </View>
      </ScrollView>
      <View style={styles.foot}>
        <Button text="确定" busy={busy} style={styles.submit} onPress={handleSubmit} />
        <Desc text="注意：在课程中创建的讨论需要发布后学生才可以参与，小组中创建的讨论可直接参与" />
      </View>
      <CustomDatePicker ref={datePicker} onChange={onDateChange} />
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  form: { padding: sizes.WarpRowDistance, gap: sizes.WarpRowDistance },
  block: { borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE, overflow: 'hidden' },
  text: { paddingBottom: sizes.WarpRowDistance },
  foot: { padding: sizes.WarpRowDistance, gap: sizes.WarpInTextLineDistance },
  submit: { height: 44 },
});
