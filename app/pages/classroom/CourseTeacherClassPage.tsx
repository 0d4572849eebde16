/*
 * Runs a live class for its teacher and also serves observers, who get neither the tool bar nor
 * the button that ends the class. `useLiveClass` loads the class, and `useSequence` turns it and
 * the course into the title, the current node and the rows of the open folder. The drawer's
 * `choose` and the tool bar's `step` both come from that hook, so they work on the same position.
 * Publishing either opens the settings page or a short dialog that is tied to the current node and
 * its task status.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { HomeActions } from '#/actions';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  BUTTON_SIZE,
  BUTTON_TYPE,
  Button,
  confirmDiscard,
  EmptyView,
  IconButton,
  LineSeparator,
  MainTitle,
  useNow,
  useRefresh,
} from '#/components';
import { getTaskStatusName } from '#/domain/classroomCourseware';
import type { LiveClass, ResourceNode } from '#/domain/records';
import { class_publish_task_point } from '#/domain/trackingPoints';
import { NodeType } from '#/domain/tree';
import { confirm } from '#/feedback/dialog';
import { dispatchWithSpinner, toast_fail, toast_info } from '#/feedback/toast';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatchAsync } from '#/session/session';
import { ClassInfoModal } from './ClassInfoModal';
import { ClassOperationView } from './ClassOperationView';
import { ClassPage } from './ClassPage';
import { CoursewareDrawer, DrawerButton } from './CoursewareDrawer';
import { exitClass } from './exitClass';
import { SetTaskFastPublishModal } from './SetTaskFastPublishModal';
import { useLiveClass } from './useLiveClass';
import { useSequence } from './useSequence';
import { useTree } from './useTree';

/** Opens all settings of the task for a courseware. */
function showSettings(item: ResourceNode, class_ids: string[], word: string) {
  // Question sets have a settings page of their own; other nodes share the common one. `word` is
  // the label of the button, so it ends the title, as in `课堂测验-立即发布`, and names the tracking
  // point.
  push(item.type === NodeType.questions ? 'courseQuesTaskMoreSetting' : 'courseCommonTaskSetting', {
    item,
    inClass: true,
    class_ids,
    title: `${item.name}-${word}`,
    point: class_publish_task_point(word),
  });
}

/**
 * Sends the state that is wanted, not a toggle: a class in sync sends `is_sync: false`, and one
 * whose flag is false or absent sends true.
 */
function switchSync({ group_id, id: course_id, is_sync_resource }: LiveClass) {
  dispatchWithSpinner(HomeActions.switchSync({ group_id, course_id, is_sync: !is_sync_resource }));
}

/** Asks for a confirmation before `end`. */
const confirmEnd = (end: () => void) => confirm('提示', '退出课堂后，课堂将结束，确定退出课堂吗？', end);

/** A live class for its teacher, or for somebody who only watches (`isPreview`): then nothing is sent. */
export default function CourseTeacherClassPage({ route }: NativeStackScreenProps<Routes, 'courseTeacherClass'>) {
  // `class_ids` is only there for a class that was opened just now.
  const { item, role, isPreview = false, class_ids: initialClassIds } = route.params;
  // Tells the hook whether the class was opened just now. The test is for undefined, so an empty
  // list counts as just opened too.
  const { liveClass, entry } = useLiveClass(item.id, initialClassIds !== undefined);
  const { title, node, rows, folder, choose, step } = useSequence(item, liveClass, isPreview);
  const [drawer, setDrawer] = useState(false);
  const [info, setInfo] = useState(false);
  // The loaded class has the final say; the list from the route bridges the time until it is
  // there.
  const class_ids = liveClass?.class_ids ?? initialClassIds ?? [];
  // The label depends on the time, so it is worked out again with the value of `useNow` and can
  // change while the page stays open.
  const taskLabel = getTaskStatusName(node, useNow());
  // Joins label and node id into one key, such as `立即发布 math-quiz`. If either part changes, the
  // key no longer matches the one in `publishing`, and the dialog closes.
  const task = `${taskLabel} ${node?.id}`;
  const [publishing, setPublishing] = useState<string>();
  // Another device may have published it meanwhile, or played something else.
  if (publishing && publishing !== task) setPublishing(undefined);

  const tree = useTree(item.id);
  // Reloads the class and the resources together. Only the promise of the resources is returned;
  // the class reports through `entry`, which may have no `refresh`.
  const pullToRefresh = useRefresh(() => {
    entry.refresh?.();
    return dispatchAsync(HomeActions.getGroupResources({ group_id: item.id }));
  });
  // Without a loaded class there are no ids to send, so the teacher gets a message and the drawer
  // stays open.
  const end = () => {
    if (!liveClass) return toast_fail('当前课堂数据异常，无法正常结束，请刷新再尝试或选择退出课堂');
    setDrawer(false);
    dispatchWithSpinner(HomeActions.closeCourse({ group_id: liveClass.group_id, course_id: liveClass.id }));
  };

  // A task that exists already goes straight to its full settings. With other labels the current
  // key is stored, which opens the short dialog for exactly this node and status.
  const openTask = () => {
    if (!node) return toast_info('请选择课件进行发布');
    if (taskLabel === '修改任务') showSettings(node, class_ids, taskLabel);
    else setPublishing(task);
  };

  // Ending the class asks two questions in turn: `confirmEnd` first, then `confirmDiscard` for
  // input that would be lost, and `end` runs after both. The drawer's pager overrides two fields
  // of the refresh: it is busy while the tree loads, and failed if either the tree or the refresh
  // failed.
  return (
    <>
      <ClassPage
        title={title}
        role={role}
        isSpeaker={!isPreview}
        onMenu={() => setDrawer(true)}
        entry={entry}
        empty={<EmptyView title="暂未选择数据" />}
      >
        {!isPreview && (
          <ClassOperationView
            context={{
              liveClass,
              class_ids,
              taskLabel,
              step,
              openTask,
              switchSync,
            }}
            openDrawer={() => setDrawer(true)}
          />
        )}
      </ClassPage>
      <CoursewareDrawer
        open={drawer}
        onClose={() => setDrawer(false)}
        heading={folder && <FolderBar {...folder} />}
        rows={rows}
        folder={folder?.id}
        playing={node?.id}
        onPress={choose}
        pager={{ ...pullToRefresh, busy: tree.busy, failed: tree.failed || pullToRefresh.failed }}
      >
        <DrawerButton icon="class_info" text="课堂信息" onPress={() => setInfo(true)} />
        {!isPreview && (
          <Button
            text="结束课堂"
            type={BUTTON_TYPE.ORANGE}
            size={BUTTON_SIZE.TALL}
            style={styles.end}
            textStyle={styles.bold}
            onPress={() => confirmEnd(() => confirmDiscard(end))}
          />
        )}
        <DrawerButton icon="class_exit" text="退出" color={colors.RED} onPress={exitClass} />
      </CoursewareDrawer>
      {publishing && node && (
        <SetTaskFastPublishModal
          node={node}
          class_ids={class_ids}
          onShowUpdate={() => showSettings(node, class_ids, taskLabel)}
          onClose={() => setPublishing(undefined)}
        />
      )}
      {info && <ClassInfoModal onClose={() => setInfo(false)} />}
    </>
  );
}

/**
 * Heading of the drawer while a folder is open; at the top level `folder` is not set and the list
 * starts without it.
 */
const FolderBar = ({ name, goUp }: { name?: string; goUp: () => void }) => (
  <>
    <View style={styles.folder}>
      <IconButton icon="back" label="返回上一级" size={sizes.BigMoreIcon} onPress={goUp} />
      <MainTitle title={name} numberOfLines={1} style={styles.name} />
    </View>
    <LineSeparator />
  </>
);

/**
 * `flex: 1` on the name gives it the width beside the back button, so a long folder name is cut
 * off at one line.
 */
const styles = StyleSheet.create({
  end: { minWidth: 100 },
  bold: { fontWeight: 'bold' },
  folder: { ...baseStyles.row_vc, gap: 12, height: 52, paddingHorizontal: 12 },
  name: { flex: 1 },
});
