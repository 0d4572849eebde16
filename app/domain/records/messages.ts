import type { Role } from './people';

/** 0 unread or open, 1 read, 2 agreed, 3 refused, -1 none */
export type MessageStatus = number;

export interface MessageItem {
  id: string;
  /** place in the server's list; the next page starts after it */
  vernierId: string;
  msgCode: number;
  status: MessageStatus;
  createAt: string;
  title?: string;
  content?: string;
  avatar?: string | number;
  group_id?: string;
  operator_id?: string;
  operator_name?: string;
  node_id?: string;
  be_join_role?: Role;
  class_id?: string;
  applyId?: string;
  mainSiteId?: string;
  beMergedSiteId?: string;
  remind?: string;
  activity_id?: string;
}

/** Unread messages by kind and in all. */
export type MessageCounts = Record<
  'task_msg_count' | 'course_msg_count' | 'todo_msg_count' | 'person_msg_count' | 'sys_msg_count' | 'msg_total_count',
  number
>;
