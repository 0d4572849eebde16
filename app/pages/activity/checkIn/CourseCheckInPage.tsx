/*
 * Lists the check-ins of a live class by day and leads into opening one. The start button, the
 * resume dialog and the rows all end in open, which asks the server to open a check-in and then
 * shows the page for it. start and reopen decide beforehand whether another one is in the way. The
 * list reloads on events about check-ins, but the code doesn't rely on it being current: start and
 * open load it again where an old or absent list would mislead them.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  CustomPressable,
  circleWithText,
  Desc,
  Header,
  MainTitle,
  PageContainer,
  PagedList,
  SelectRow,
  useNow,
  useQuery,
  useSubmit,
} from '#/components';
import { BY_CODE, BY_TAP, checkInDays, checkInsOn, isRunning } from '#/domain/checkIns';
import { formatDate } from '#/domain/dates';
import { type CheckIn, EventCode } from '#/domain/records';
import { cancelButton, confirmButton, showAlertDialog } from '#/feedback/dialog';
import { toast_info, withSpinner } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { inBackground } from '#/net/request';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { useClassNames } from '../ClassNames';
import { CheckInRow } from './CheckInRow';

/** Another teacher may open or close a check-in, too. */
const LIST_EVENTS = [EventCode.checkInOpened, EventCode.checkInClosed];

/** The check-ins of a live class: the teacher opens one, resumes it, or reopens an old one for students who missed it. */
export default function CourseCheckInPage({ route }: NativeStackScreenProps<Routes, 'courseSign'>) {
  const { item: liveClass, class_ids } = route.params;
  // The live class's own id goes out as course_id, while group_id names the group it belongs to.
  const place = { group_id: liveClass.group_id, course_id: liveClass.id };
  const names = useClassNames(class_ids);
  // Derived from the clock at each render, not once at mount, so a page left open past midnight
  // gets the new date.
  const today = formatDate(useNow(), 'YYYY/MM/DD');
  // State stays undefined until a day is picked, and the default fills in. Without a pick, a page
  // opened on 2026/01/01 moves to 2026/01/02 at midnight; a picked day stays.
  const [day = today, setDay] = useState<string>();
  const { data, ...pager } = useQuery(HomeApi.courseRegisterList, place, {
    staleOn: LIST_EVENTS,
    group_id: place.group_id,
  });
  const checkIns = data ?? [];
  const { busy, submit } = useSubmit();
  const running = checkIns.find(isRunning);
  const days = checkInDays(checkIns);

  // Falls back to the list known at this render if loading fails, which is empty when nothing has
  // loaded yet.
  const loadLatest = async () => {
    const listed = await inBackground(() => HomeApi.courseRegisterList(place));
    return listed?.success ? listed.data : checkIns;
  };
  // Without `existing` the request carries no register_id and asks for a new check-in; with it,
  // the same one is opened again, whether it is still running or has ended.
  const open = async (existing?: CheckIn) => {
    // No event reports that another device has switched to check-in by a tap: opening it here must not undo that.
    const current = existing && (await loadLatest()).find(({ id }) => id === existing.id);
    // A new check-in, or one that the latest list lacks, is opened by code.
    const sign_in_type = current?.sign_in_type === BY_TAP ? BY_TAP : BY_CODE;
    const answer = await HomeApi.registerOpen({ ...place, register_id: existing?.id, sign_in_type });
    // If it was refused, another one may be running that this list doesn't show yet.
    if (!answer?.success || !answer.data) return pager.refresh();
    // Resuming a running check-in keeps the plain title; only one that had ended gets the title
    // for latecomers. isNew makes the next page send its initial settings.
    const title = !existing || isRunning(existing) ? '签到' : '补签';
    push('courseSignRepair', { item: { ...answer.data, ...place }, isNew: !existing, title });
  };
  const start = async () => {
    // `data` is undefined until the list arrives, and an empty `checkIns` would then wrongly look
    // like "none running", hence the extra load.
    const existing = (data ? checkIns : await loadLatest()).find(isRunning);
    // If the list can't be loaded, the server itself refuses a second one.
    if (!existing) return open();
    // Needs a submit and spinner of its own: start doesn't wait for the dialog, so the ones around
    // it are finished when the teacher confirms.
    const resume = confirmButton('确定', () => submit(() => withSpinner(() => open(existing))));
    showAlertDialog('提示：', '当前存在正在开启的签到，是否继续该签到', [resume, cancelButton()]);
  };
  const reopen = (checkIn: CheckIn) => {
    // The running check-in may itself be opened again; only the ended ones are blocked by it.
    if (running && !isRunning(checkIn)) return toast_info('签到正在进行中，不允许发起补签');
    submit(() => withSpinner(() => open(checkIn)));
  };

  return (
    <PageContainer>
      <Header title="课堂签到" />
      <ScrollView horizontal style={styles.band} contentContainerStyle={styles.classes}>
        <Desc text="签到班级：" />
        <Desc text={names} style={styles.names} />
      </ScrollView>
      <View style={[styles.start, !days.length && styles.alone]}>
        <CustomPressable style={styles.button} disabled={busy} onPress={() => submit(() => withSpinner(start))}>
          <MainTitle title="开启" style={styles.word} />
          <MainTitle title={days.length ? '新签到' : '签到'} style={styles.word} />
        </CustomPressable>
      </View>
      {days.length > 0 && (
        <SelectRow
          title="历史签到"
          name="签到日期"
          placeholder="请选择签到日期"
          data={days.map((value) => ({ label: value, value }))}
          value={day}
          onValueChange={setDay}
        />
      )}
      <PagedList
        pager={pager}
        data={checkInsOn(day, checkIns)}
        placeholder="暂无学生签到数据"
        keyExtractor={({ id }) => id}
        renderItem={({ item, index }) => (
          <CheckInRow
            checkIn={item}
            number={index + 1}
            isBarred={Boolean(running) && !isRunning(item)}
            onOpen={() => reopen(item)}
            onPress={() => push('courseSignDetail', { item: { ...item, ...place }, title: '签到列表' })}
          />
        )}
      />
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  band: { flexGrow: 0, backgroundColor: colors.LIGHTYELLOW },
  classes: { paddingHorizontal: sizes.WarpRowDistance, paddingVertical: 8 },
  names: { color: colors.BLUE },
  start: { ...baseStyles.column_hc_vc, paddingVertical: 24 },
  alone: { flex: 1 },
  button: {
    ...circleWithText(150),
    borderWidth: 6,
    borderColor: colors.WHITE,
    backgroundColor: colors.BLUE,
    boxShadow: '0 2px 8px rgba(0, 0, 0, 0.15)',
  },
  word: { fontSize: 24, lineHeight: 34, color: colors.WHITE },
});
