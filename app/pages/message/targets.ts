import { MessageActions } from '#/actions';
import type { MessageKind } from '#/actions/message';
import { course_tool_item_point } from '#/domain/points';
import type { Course, MessageItem } from '#/domain/records';
import { VISITOR } from '#/domain/roles';
import { confirm } from '#/feedback/dialog';
import { needAnswer } from '#/feedback/toast';
import { t } from '#/i18n/t';
import { HomeApi } from '#/net/api';
import { courseParams, showCourse } from '#/parts/course/showCourse';
import { currentScreen, push } from '#/session/navigation';
import { ask } from '#/session/session';

/** Messages whose title leads to their course. */
export const leadsToCourse = (kind: MessageKind, { group_id }: MessageItem) =>
  Boolean(group_id) && kind !== 'sys' && kind !== 'person';

/** Goes on with the course of a message as it is now. If it is gone, the user learns that instead. */
const withCourse =
  (open: (course: Course) => void) =>
  async ({ group_id = '' }: MessageItem) => {
    const screen = currentScreen();
    const answer = await needAnswer(HomeApi.queryGroup({ group_id }));
    if (!answer?.success || !screen.isOnTop()) return;
    const { site_name, name } = answer.data;
    open({ ...answer.data, name: site_name || name });
  };

export const enterGroup = withCourse((course) => {
  const isMember = course.role && course.role !== VISITOR;
  if (isMember) showCourse(course);
  else push('courseVisitDetail', courseParams(course));
});

export const enterTask = withCourse((item) =>
  push('courseTask', { item, fromMessage: true, title: t('message:sub_page.msgDetail.onEnterTask.title') }),
);

/** All who want to join the course. */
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
export const enterAppraise = ({ group_id, activity_id }: MessageItem) =>
  push('courseStudentAppraise', {
    group_id,
    activity_id,
    fromMessage: true,
    title: APPRAISE,
    point: course_tool_item_point('crowdReview', APPRAISE),
  });

/** Deletes a message once the user has confirmed it. Each screen asks in its own words. */
export function deleteMessage(
  page: 'msgContent' | 'msgDetail',
  { id, status }: MessageItem,
  key: MessageKind,
  done = () => {},
) {
  const remove = async () => {
    const answer = await ask(MessageActions.deleteMsgNotice({ key, id, status }));
    if (answer?.success) done();
  };
  const text = `message:sub_page.${page}.onDeleteMsg.alert` as const;
  confirm(t(`${text}.title`), t(`${text}.content`), () => void remove(), t(`${text}.btn2`));
}
