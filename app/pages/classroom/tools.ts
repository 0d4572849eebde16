/*
 * Describes the teacher's classroom tools as rows of titles, icons and press actions, and leaves
 * drawing them to the caller. The actions either call back into the given context or open another
 * screen. Those that need a running class go through one shared guard, which shows a message
 * instead when there is none.
 */
import type { IconName } from '#/assets/icons';
import type { LiveClass } from '#/domain/records';
import {
  class_race_select_point,
  class_raise_hand_point,
  class_select_student_point,
  class_sign_in_point,
  course_tool_item_point,
  type TrackingPoint,
} from '#/domain/trackingPoints';
import { toastNoClass } from '#/feedback/classroom';
import { push } from '#/session/navigation';

/** What the tools need to know about the live class. */
export type ToolContext = {
  /**
   * Undefined when no class is running; the guarded tools then only show a toast.
   */
  liveClass?: LiveClass;
  class_ids: string[];
  /** label of the button for the courseware's task */
  taskLabel: string;
  /** plays the previous (-1) or next (1) courseware */
  step: (direction: 1 | -1) => void;
  openTask: () => void;
  switchSync: (liveClass: LiveClass) => void;
};

/**
 * A cell of the grid. Rows hold null where a cell stays empty, so whoever draws them must handle
 * both.
 */
type Tool = {
  title: string;
  icon: IconName;
  /** sets the colour: tools for the courseware, activities for students, and the class itself */
  kind: 'courseware' | 'activity' | 'class';
  run: () => void;
};

/** The teacher's tools, four in a row; a row may have gaps. */
export function classroomToolRows({
  liveClass,
  class_ids,
  taskLabel,
  step,
  openTask,
  switchSync,
}: ToolContext): (Tool | null)[][] {
  // Wraps an action so that the class is checked on press, not while the rows are built. With no
  // liveClass, pressing 签到 ends in toastNoClass and no screen opens. The class is the one passed
  // in with the context, so the rows must be built again when it changes.
  const inClass = (open: (item: LiveClass) => void) => () => (liveClass ? open(liveClass) : toastNoClass());
  // The four class activities share one set of route parameters. The title given here is for the
  // opened screen and may differ from the button's: 抢一抢 opens a screen titled 抢答.
  const activity = (
    route: 'courseSign' | 'courseRushAns' | 'coursePickAns' | 'courseRaiseHand',
    title: string,
    point: TrackingPoint,
  ) => inClass((item) => push(route, { item, class_ids, title, point }));

  return [
    [
      { title: '上一活动', icon: 'previousActivity', kind: 'courseware', run: () => step(-1) },
      { title: '下一活动', icon: 'nextActivity', kind: 'courseware', run: () => step(1) },
      { title: taskLabel, icon: 'task', kind: 'courseware', run: openTask },
      {
        title: '签到',
        icon: 'class_sign',
        kind: 'activity',
        run: activity('courseSign', '签到', class_sign_in_point()),
      },
    ],
    [
      {
        title: '抢一抢',
        icon: 'lightning',
        kind: 'activity',
        run: activity('courseRushAns', '抢答', class_race_select_point()),
      },
      {
        title: '选人',
        icon: 'pick_group',
        kind: 'activity',
        run: activity('coursePickAns', '选人提问', class_select_student_point()),
      },
      {
        title: '举手',
        icon: 'class_raise_hand',
        kind: 'activity',
        run: activity('courseRaiseHand', '举手', class_raise_hand_point()),
      },
      {
        title: '评价活动',
        icon: 'star',
        kind: 'activity',
        // Not wrapped in inClass: this screen opens without a running class and gets no class
        // data.
        run: () =>
          push('courseTeacherAppraise', {
            title: '评价活动',
            point: course_tool_item_point('crowdReview-t', '评价活动'),
          }),
      },
    ],
    [
      null,
      {
        title: '计时工具',
        icon: 'timer',
        kind: 'class',
        run: inClass(({ group_id, id: course_id }) =>
          push('courseTimingTool', { group_id, course_id, title: '计时工具' }),
        ),
      },
      { title: '课堂同步', icon: 'sync', kind: 'class', run: inClass(switchSync) },
      null,
    ],
  ];
}
