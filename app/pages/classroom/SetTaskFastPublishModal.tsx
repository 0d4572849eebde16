/*
 * Shows a small dialog with a choice of durations, and either publishes the playing courseware as
 * a task or extends its ended task. Whether the node is published decides the title, the question,
 * the link to the full settings and what the orange button does. The chosen length is the dialog's
 * own state; the course's classes come from the store. The buttons close the dialog first and then
 * start the request, whose progress is shown outside it.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  AppIcon,
  BUTTON_TYPE,
  CustomPressable,
  CustomSelect,
  DialogBody,
  DialogButton,
  DialogButtons,
  DialogCard,
  DialogText,
  Title,
} from '#/components';
import { getSimpleTaskTypeName } from '#/domain/classroomCourseware';
import { durationsFor, extendTask, newQuickTask, targetClasses } from '#/domain/quickPublish';
import type { ResourceNode } from '#/domain/records';
import { isPublished } from '#/domain/tasks';
import { dispatchWithSpinner } from '#/feedback/toast';
import { schoolNow } from '#/platform/clock';
import type { RootState } from '#/state';

type SetTaskFastPublishModalProps = {
  /** the courseware that is playing; it has no task, or one that has ended */
  node: ResourceNode;
  /** the classes that take part */
  class_ids: string[];
  /** opens the screen with all settings of the task */
  onShowUpdate: () => void;
  onClose: () => void;
};

/**
 * The current time is read when the teacher presses the button, not when the dialog opens, so time
 * spent choosing is not taken from the task.
 */
const publish = (node: ResourceNode, length: number, class_ids: string[]) =>
  dispatchWithSpinner(
    HomeActions.publishTasks({
      data: newQuickTask(node, length, class_ids, schoolNow()),
      inClass: true,
      needBack: false,
    }),
  );

/**
 * Question tasks are updated by another action than the rest, and `extendTask` supplies both the
 * choice and the matching data. Nobody waits for the result here, since the dialog has been closed
 * by then.
 */
function extend(node: ResourceNode, length: number) {
  const { isQuestions, data } = extendTask(node, length, schoolNow());
  dispatchWithSpinner(
    isQuestions ? HomeActions.updatePublishRecordBasic({ data }) : HomeActions.updatePublishTime({ data }),
  );
}

/** Lets the teacher publish the current courseware as a task, or extend its task, without leaving the class. */
export function SetTaskFastPublishModal({ node, class_ids, onShowUpdate, onClose }: SetTaskFastPublishModalProps) {
  // Needed for publishing alone: `targetClasses` combines this list with `class_ids` to tell whom
  // the task is for.
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  const { lengths, usual } = durationsFor(node);
  // `usual` is just the starting value; later renders keep what the teacher has selected.
  const [length, setLength] = useState(usual);
  const taskName = getSimpleTaskTypeName(node);
  // The courseware has no task or an ended one, as the props demand, so being published is enough
  // to mean that the task needs extending. A task that is still running must not be passed in: the
  // question would call it ended.
  const hasTask = isPublished(node);
  const title = hasTask ? `延长${taskName}` : '发布给当前上课班级';
  const question = hasTask
    ? `${taskName}已截止，是否延长${taskName}时间`
    : `即将发布【${taskName}】给当前上课班级的全体学生，持续时间`;
  // Builds a press handler rather than running anything during render. `work` starts after
  // `onClose`, so it must not depend on the dialog still being mounted.
  const closeThen = (work: () => void) => () => {
    onClose();
    work();
  };
  return (
    <DialogCard title={title} onClose={onClose}>
      <DialogBody style={styles.body}>
        <View style={styles.choice}>
          <DialogText text={question} style={styles.question} />
          <CustomSelect title="持续时间" data={lengths} value={length} width={110} onValueChange={setLength} />
        </View>
        {!hasTask && (
          <CustomPressable style={styles.more} onPress={closeThen(onShowUpdate)}>
            <Title title="更改发布设置" style={styles.link} />
            <AppIcon.right size={sizes.SmallIcon} color={colors.BLUE} />
          </CustomPressable>
        )}
      </DialogBody>
      <DialogButtons>
        <DialogButton text="取消" secondary onPress={onClose} />
        <DialogButton
          text={hasTask ? '确定' : '发布'}
          type={BUTTON_TYPE.ORANGE}
          onPress={closeThen(() =>
            hasTask ? extend(node, length) : publish(node, length, targetClasses(class_ids, classes)),
          )}
        />
      </DialogButtons>
    </DialogCard>
  );
}

const styles = StyleSheet.create({
  body: { paddingTop: 20, paddingBottom: 16 },
  choice: { ...baseStyles.row_vc, gap: 12 },
  question: { flex: 1 },
  more: { ...baseStyles.row_vc, alignSelf: 'flex-end', gap: 4, height: sizes.Touch },
  link: { color: colors.BLUE },
});
