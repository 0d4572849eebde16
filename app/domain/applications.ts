import { rolesToAdmit } from './memberRights';
import type { Application, Role, TeachingClass } from './records';
import { ASSISTANT, STUDENT, TEACHER } from './roles';

/** `verify`: the answer to an application or invitation. */
export const AGREE = 1;
export const REFUSE = 2;
/** `status`: what the message shows after that. */
export const AGREED = 2;
export const REFUSED = 3;
export const statusAfter = (verify: number) => (verify === AGREE ? AGREED : REFUSED);

export const statusOf = ({ msgStatus }: Application) => msgStatus?.[0]?.status;
export const isPending = (application: Application) => ![AGREED, REFUSED].includes(statusOf(application) ?? 0);

const classOf = ({ body }: Application) => body.msgBody.content ?? {};

/** Filters the applications for one class; without a class, all of the course match. */
export const isForClass = (class_id: string | undefined) => (application: Application) =>
  class_id === undefined || classOf(application).class_id === class_id;

const WISHES: Partial<Record<Role, (className?: string) => string>> = {
  [STUDENT]: (className = '已删除') => `申请加入班级(${className})`,
  [ASSISTANT]: () => '申请成为本课程助教',
  [TEACHER]: () => '申请成为本课程教师',
};

/** "【陈小明】申请加入班级(一班)"; empty for a role that nobody can apply for. */
export function describeApplication(application: Application) {
  const { nickname = '', role = 0 } = application.body.msgBody.operator;
  const wish = WISHES[role]?.(classOf(application).class_name);
  return wish ? `【${nickname}】${wish}` : '';
}

/** Users can't admit anybody to a role above their own. */
export const mayAnswer = (viewer: Role | undefined, { body }: Application) =>
  rolesToAdmit(viewer).includes(body.msgBody.operator.role ?? STUDENT);

/** Whether a student applies for a class that has been deleted. False while the classes are loading. */
export const isClassDeleted = (application: Application, classes?: TeachingClass[]) =>
  classes !== undefined &&
  application.body.msgBody.operator.role === STUDENT &&
  !classes.some(({ class_id }) => class_id === classOf(application).class_id);
