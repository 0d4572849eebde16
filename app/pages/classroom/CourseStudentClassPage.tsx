/*
 * Shows a running class to a student: the courseware in `ClassPage`, and a drawer with what was
 * played before and the tools of the class. `useLiveClass` supplies the class and its loading
 * state `entry`, which the page and the drawer share, so a failure shows in both. What is playing
 * and whether the student is in sync come from the store. Pressing a row therefore only
 * dispatches, and the title and the marked row follow from the store. The drawer and the two
 * dialogs are local state.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { ImActions } from '#/actions';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, Desc, EmptyView, MainTitle, Title, useSubmit } from '#/components';
import type { CheckIn, Courseware } from '#/domain/records';
import { course_tool_item_point } from '#/domain/trackingPoints';
import { toastNoClass } from '#/feedback/classroom';
import { toast_cancel, withSpinner } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatch } from '#/session/session';
import type { RootState } from '#/state';
import { isSyncedSelector } from '#/state/selectors';
import { RunningActivities } from './activities';
import { ClassInfoModal } from './ClassInfoModal';
import { ClassPage } from './ClassPage';
import { CoursewareDrawer, DrawerButton } from './CoursewareDrawer';
import { exitClass } from './exitClass';
import { StudentCheckIn } from './StudentCheckIn';
import { useLiveClass } from './useLiveClass';

/**
 * Adapts a played record to the row that the drawer expects. The whole record stays along as
 * `played`, because pressing the row puts it into the store as it is.
 */
const rowOf = (played: Courseware) => ({
  id: played.node_id,
  type: played.courseware_type,
  name: played.courseware_name,
  mimetype: played.mimetype,
  finish_teaching: played.finish_teaching,
  played,
});

/** A live class for its students. */
export default function CourseStudentClassPage({ route }: NativeStackScreenProps<Routes, 'courseStudentClass'>) {
  const { item, role } = route.params;
  const { liveClass, entry } = useLiveClass(item.id);
  const playing = useSelector(({ im }: RootState) => im.playCourseware);
  const isSynced = useSelector(isSyncedSelector);
  // Open at first, so the student starts with the list and the tools in view.
  const [drawer, setDrawer] = useState(true);
  const [info, setInfo] = useState(false);
  /** set while the check-in dialog is open; without a `checkIn` if the teacher has opened none */
  const [checkIn, setCheckIn] = useState<{ checkIn?: CheckIn }>();
  const { submit } = useSubmit();

  /** Wraps a handler so that it closes the drawer first. */
  const closingDrawer = (open: () => void) => () => {
    // This page stays mounted below the one that is pushed, so a drawer left open would still
    // cover the class when the student comes back.
    setDrawer(false);
    open();
  };
  // Fetches the check-in before showing anything, so the dialog opens with its data. If the answer
  // is missing or not successful, the drawer stays open and no dialog appears.
  const findCheckIn = async () => {
    if (!liveClass) return toastNoClass();
    // The request calls the id of the live class `course_id`; the course itself is `group_id`.
    const { group_id, id: course_id } = liveClass;
    const answer = await HomeApi.registerSigning({ group_id, course_id });
    if (!answer?.success) return;
    toast_cancel();
    setDrawer(false);
    // With an empty `data` this stores `{ checkIn: undefined }`. That object is still truthy, so
    // the dialog opens and can tell that there is no check-in; storing `data[0]` itself would keep
    // it closed.
    setCheckIn({ checkIn: answer.data[0] });
  };
  const raiseHand = () => {
    if (!liveClass) return toastNoClass();
    // Replaces what an earlier round left in the store before the page opens, so that the old
    // content is not there to be shown.
    dispatch(ImActions.setIMRushAnswerScoreContent({}));
    push('courseStudentRaiseHand', { item: liveClass, title: '举手' });
  };
  const appraise = () =>
    push('courseStudentAppraise', { title: '评价活动', point: course_tool_item_point('crowdReview', '评价活动') });

  // `playing` is an empty object while nothing plays, so the title falls back to the course name
  // and then to an empty text. The check-in dialog needs `liveClass` as well and disappears if the
  // class goes away while it is open.
  return (
    <>
      <ClassPage
        title={playing.courseware_name ?? item.name ?? ''}
        titleIcon={<AppIcon.create_class size={sizes.BigIcon} color={colors.YELLOW} />}
        badge={<SyncBadge isSynced={isSynced} />}
        role={role}
        onMenu={() => setDrawer(true)}
        entry={entry}
        empty={isSynced ? <EmptyView title="暂无资源数据" /> : <ListenHint />}
      />
      <RunningActivities />
      <CoursewareDrawer
        open={drawer}
        onClose={() => setDrawer(false)}
        rows={(liveClass?.played_courseware ?? []).map(rowOf)}
        playing={playing.node_id}
        onPress={({ played }) => dispatch(ImActions.setIMPlayCourseware(played))}
        pager={entry}
      >
        <DrawerButton isStacked icon="class_info" text="课堂信息" onPress={() => setInfo(true)} />
        <DrawerButton isStacked icon="class_sign" text="签到" onPress={() => submit(() => withSpinner(findCheckIn))} />
        <DrawerButton isStacked icon="class_raise_hand" text="举手" onPress={closingDrawer(raiseHand)} />
        <DrawerButton isStacked icon="class_evaluation" text="评价活动" onPress={closingDrawer(appraise)} />
        <DrawerButton isStacked icon="class_exit" text="退出" color={colors.RED} onPress={exitClass} />
      </CoursewareDrawer>
      {checkIn && liveClass && (
        <StudentCheckIn liveClass={liveClass} {...checkIn} onClose={() => setCheckIn(undefined)} />
      )}
      {info && <ClassInfoModal onClose={() => setInfo(false)} />}
    </>
  );
}

/** Whether the screen follows the teacher's courseware. */
const SyncBadge = ({ isSynced }: { isSynced: boolean }) => (
  <View style={[styles.badge, isSynced && styles.synced]}>
    <AppIcon.sync size={sizes.MiddleIcon} color={colors.WHITE} />
    <Desc text={isSynced ? '同步中' : '未同步'} style={styles.word} />
  </View>
);

/**
 * Fills the empty content area while the class is not in sync, telling the student that the
 * teacher's material is deliberately not shown. In sync, an empty area just means no data and gets
 * the plain `EmptyView`.
 */
const ListenHint = () => (
  <View style={styles.listen}>
    <AppIcon.space_teaching size={120} color={colors.DEEPBLUE} />
    <Title title="当前课堂未开启同步，不同步显示老师的教学内容" style={styles.about} />
    <MainTitle title="请专注听讲" style={styles.large} />
  </View>
);

/**
 * A radius of 13 is half the height of 26, which rounds the ends of the badge fully. `synced` has
 * to follow `badge` in the style array, since it overrides the background colour.
 */
const styles = StyleSheet.create({
  badge: {
    ...baseStyles.row_vc,
    gap: 4,
    height: 26,
    paddingHorizontal: 8,
    borderRadius: 13,
    backgroundColor: colors.PLACEHOLDER,
  },
  synced: { backgroundColor: colors.BLUE },
  word: { fontWeight: 'bold', color: colors.WHITE },
  listen: { ...baseStyles.column_hc_vc, flex: 1, gap: 12, padding: 24 },
  about: { textAlign: 'center', color: colors.MIDDLEBLACK },
  large: { fontSize: 36, lineHeight: 48, color: colors.DEEPBLUE },
});
