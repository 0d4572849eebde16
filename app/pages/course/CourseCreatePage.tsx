/*
 * Shows the form for a new course and sends it as one creation request. Texts, period and options
 * live in the form state, while school, stage and term come from useCoursePlace with their own
 * loading and failure flags. A press is checked first, and if a place failed to load, the user is
 * asked whether to go on without it. When a request gets no answer, the screen remembers that the
 * course may exist, and each later submission from it begins with a question.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useRef } from 'react';
import { Keyboard, ScrollView, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { colors, sizes } from '#/assets/theme';
import {
  BUTTON_TYPE,
  Button,
  CustomTextArea,
  Desc,
  Header,
  PageContainer,
  SettingItem,
  Switch,
  useChanges,
  useForm,
  useLatestCallback,
  useSubmit,
  useUnsaved,
} from '#/components';
import { LOCKED, UNLOCKED } from '#/domain/courses';
import { timeRangeByTargetTime } from '#/domain/dates';
import { isEmpty } from '#/domain/json';
import { ensure, limitText } from '#/feedback/checks';
import { askChoice, cancelButton, confirm, confirmButton } from '#/feedback/dialog';
import { toast_info } from '#/feedback/toast';
import { JoinTypeRow, PeriodRows, PlaceRow, PublicTypeRow, today } from '#/parts/course/FormRows';
import { currentScreen } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatch, dispatchAsync, session } from '#/session/session';
import type { RootState } from '#/state';
import { useCoursePlace } from './useCoursePlace';

/**
 * 300 * 24 * 60 = 432000 minutes, which puts the default end 300 days after the start day.
 */
const LENGTH_IN_MINUTES = 300 * 24 * 60;

/**
 * Used twice: right after an answer was lost, and again as the question before the next attempt.
 */
const MAY_EXIST = '没有收到答复，课程可能已经创建。再次创建之前，请先查看课程列表。';

/** The request may have succeeded all the same: pressing again could create a second course. */
function warnOfLostAnswer(time_flag: number, close: () => void) {
  // Neither dispatch is awaited, so the list and the count are already being refreshed while the
  // user reads the dialog. The form closes only if the user chooses to see the list.
  dispatch(HomeActions.getTeamTeacherList({ time_flag }));
  dispatch(HomeActions.getTeamCountNum());
  confirm('提示', MAY_EXIST, close, '查看列表');
}

/** The list can't tell this course from others of the same name, so the user decides whether to create another one. */
async function wantsAnother(close: () => void) {
  const choice = await askChoice('提示', MAY_EXIST, [
    [confirmButton('查看列表'), 'look'],
    [{ text: '再次创建' }, 'create'],
    [cancelButton(), 'stay'],
  ]);
  if (choice === 'look') close();
  // Only the explicit choice to create counts as consent. Looking at the list, cancelling or any
  // other outcome gives false, and no request is sent.
  return choice === 'create';
}

/** A teacher creates a course. The flow then offers to open it. */
export default function CourseCreatePage({ route }: NativeStackScreenProps<Routes, 'courseCreate'>) {
  const userId = useSelector((state: RootState) => state.auth.user.userId);
  // Each of the three bundles its value with busy, failed and isChanged, and is spread as a whole
  // into its PlaceRow.
  const { school, domain, term } = useCoursePlace(userId);
  const { busy, submit } = useSubmit();
  const [form, setField] = useForm({
    courseTitle: '',
    courseDesc: '',
    startDate: today(),
    endDate: timeRangeByTargetTime(LENGTH_IN_MINUTES, today()),
    joinType: 1,
    publicType: 3,
    checked: false,
  });
  // Gathered in one list because the unsaved, loading and failure checks treat the three alike.
  const places = [school, domain, term];
  // The places are not part of the form state, so their changes have to be added for the warning
  // about unsaved input.
  useUnsaved(!isEmpty(useChanges(form).changes) || places.some(({ isChanged }) => isChanged));
  // Trimmed for this test only; the request carries the title as typed. It also sets the look of
  // the button, which stays pressable so that a press can explain what is missing.
  const named = form.courseTitle.trim() !== '';
  // A ref, because nothing on screen depends on it and the next run has to see the new value at
  // once. It is not reset while the screen stays mounted.
  const mayExist = useRef(false);

  // The latest callback, since the school's data may load while the user is asked to confirm.
  const create = useLatestCallback(async () => {
    const time_flag = route.params?.time_flag ?? 1;
    // Taken before the awaits, so that a later close applies to the screen the request came from.
    const screen = currentScreen();
    if (mayExist.current && !(await wantsAnother(screen.close))) return;
    const answer = await dispatchAsync(
      HomeActions.createGroup({
        schoolId: school.value,
        domainCode: domain.value,
        termCode: term.value,
        siteName: form.courseTitle,
        description: form.courseDesc,
        startTime: form.startDate.toISOString(),
        endTime: form.endDate.toISOString(),
        joinType: form.joinType,
        publicType: form.publicType,
        lock: form.checked ? LOCKED : UNLOCKED,
        courseProperty: '1',
        download: 2,
        reourceTree: 2,
        statistics: 2,
        time_flag,
      }),
    );
    // Any answer ends the run here. A missing answer without a login is not taken for a lost one,
    // so it raises no warning.
    if (answer || !session.isLogin) return;
    // From here on the question comes before the request, so pressing again can't silently create
    // a duplicate.
    mayExist.current = true;
    warnOfLostAnswer(time_flag, screen.close);
  });
  // The order of the checks matters: a missing name and a place that is still loading stop the
  // press, while a failed place only leads to a question. If one place is loading and another has
  // failed, the user is told to wait.
  const handleSubmit = () => {
    Keyboard.dismiss();
    const ready =
      ensure(named, '课程名称为空，无法创建课程', toast_info) &&
      ensure(!places.some((place) => place.busy), '学校信息正在加载，请稍候', toast_info);
    if (!ready) return;
    if (!places.some((place) => place.failed)) return submit(create);
    // Going on sends the places as they are; a term that failed to load goes out as ''.
    confirm('提示', '学校信息加载失败，课程将缺少这些信息。是否继续创建？', () => submit(create), '继续创建');
  };

  // Both text fields store what limitText returns: of 300 characters pasted as the name, 255
  // remain. The button stands outside the scrolling area and so stays in view.
  return (
    <PageContainer busy={busy}>
      <Header title="创建课程" />
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.form}>
        <View style={styles.block}>
          <SettingItem title="课程名称(必填)" isRequired arrow={false} style={styles.text}>
            <CustomTextArea
              placeholder="请输入课程名称"
              height={64}
              value={form.courseTitle}
              onChangeText={(text) => setField('courseTitle')(limitText(text, 255, '课程名称不能超过255字'))}
            />
          </SettingItem>
          <SettingItem title="课程简介" arrow={false} last style={styles.text}>
            <CustomTextArea
              placeholder="请输入课程简介"
              value={form.courseDesc}
              onChangeText={(text) => setField('courseDesc')(limitText(text, 500, '课程简介不能超过500字'))}
            />
          </SettingItem>
        </View>
        <View style={styles.block}>
          <PlaceRow name="开课学校" {...school} />
          <PlaceRow name="课程学段" {...domain} />
          <PlaceRow name="课程学期" {...term} />
          <PeriodRows
            startDate={form.startDate}
            endDate={form.endDate}
            last
            onChange={(field, date) => setField(field)(date)}
          />
        </View>
        <View style={styles.block}>
          <JoinTypeRow note="(必填)" value={form.joinType} onValueChange={setField('joinType')} />
          <PublicTypeRow note="(必填)" value={form.publicType} onValueChange={setField('publicType')} />
          <SettingItem
            title="锁定状态"
            arrow={false}
            last
            extra={<Switch isChecked={form.checked} onValueChange={setField('checked')} />}
          >
            <Desc text={'*课程锁定后，用户无法加入课程；\n教师无法删除课程；学生无法修改群名片'} />
          </SettingItem>
        </View>
      </ScrollView>
      <Button
        text="确定"
        type={named ? BUTTON_TYPE.PRIMARY : BUTTON_TYPE.ENABLE}
        style={styles.submit}
        busy={busy}
        onPress={handleSubmit}
      />
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  form: { padding: sizes.WarpRowDistance, gap: sizes.WarpRowDistance },
  block: { borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE, overflow: 'hidden' },
  text: { paddingBottom: sizes.WarpRowDistance },
  submit: { height: 44, margin: sizes.WarpRowDistance },
});
