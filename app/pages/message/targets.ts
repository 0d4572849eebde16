import { MessageActions } from '#/actions';
import type { MessageKind } from '#/actions/message';
import type { Course, MessageItem } from '#/domain/records';
import { isVisitor } from '#/domain/roles';
import { course_tool_item_point } from '#/domain/trackingPoints';
import { confirmRemoval } from '#/feedback/dialog';
import { queryCourse } from '#/flows/course/queryCourse';
import { t } from '#/i18n/t';
import { openAsVisitor, showCourse } from '#/parts/course/showCourse';
import { currentScreen, push } from '#/session/navigation';
import { dispatchAsync } from '#/session/session';

/** Whether the title of a message links to its course. */
export const leadsToCourse = (kind: MessageKind, { group_id }: MessageItem) =>
  Boolean(group_id) && kind !== 'sys' && kind !== 'person';

/**
 * Loads the course of a message before opening it. If it is gone, a toast says so; users who have left it open it as
 * visitors.
 */
const withCourse = (open: (course: Course, item: MessageItem) => void) => async (item: MessageItem) => {
  const screen = currentScreen();
  const answer = await queryCourse({ group_id: item.group_id ?? '' });
  if (!answer?.success || !screen.isOnTop()) return;
  const { data: course } = answer;
  if (isVisitor(course.role)) return openAsVisitor(course);
  open(course, item);
};

export const enterGroup = withCourse(showCourse);

export const enterTask = withCourse((item) =>
  push('courseTask', { item, fromMessage: true, title: t('message:sub_page.msgDetail.onEnterTask.title') }),
);

/** Opens all applications for the course. */
export const enterMemberAdd = withCourse((group) =>
  push('courseMemberAdd', {
    item: { group_id: group.id },
    is_all: true,
    fromMessage: true,
    group,
    title: t('message:sub_page.msgContent.onEnterMemberAdd.title'),
  }),
);

const APPRAISE = '评价活动';
export const enterAppraise = withCourse((_, { group_id, activity_id }) =>
  push('courseStudentAppraise', {
    group_id,
    activity_id,
    fromMessage: true,
    title: APPRAISE,
    point: course_tool_item_point('crowdReview', APPRAISE),
  }),
);

/** Deletes a message after a confirmation, whose text depends on the page. */
export function deleteMessage(
  page: 'msgContent' | 'msgDetail',
  { id, status }: MessageItem,
  key: MessageKind,
  submit: (work: () => Promise<void>) => void,
  onDeleted = () => {},
) {
  const remove = async () => {
    const answer = await dispatchAsync(MessageActions.deleteMsgNotice({ key, id, status }));
    if (answer?.success) onDeleted();
  };
  const text = `message:sub_page.${page}.onDeleteMsg.alert` as const;
  confirmRemoval(t(`${text}.title`), t(`${text}.content`), () => submit(remove), t(`${text}.btn2`));
}
