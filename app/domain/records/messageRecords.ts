/*
 * Turns entries of the message centre and announcements into typed values. In both records only
 * the `id` is required. Each nested record has an empty first group, so code that walks from
 * `body` through `msgBody` to `content` must expect a gap at each step. `content` lists the fields
 * of different kinds of message side by side, with `msgCode` one level above `msgBody`.
 */
import { anything, flag, list, number, type Read, record, text, time } from '../read';

/**
 * Must stand above the records, which are built while the module loads and read this constant
 * then.
 */
const person = record({}, { id: text, nickname: text, role: number, school_name: text, avatar: text });
/**
 * Both records use this for their `group`, so a field added here appears in messages and
 * announcements alike.
 */
const course = record({}, { id: text, name: text, cover_img: text });

/** A message of the message centre: the event that caused it, and its status. */
export const MessageRecord = record(
  { id: text },
  {
    createdAt: time,
    msgStatus: list(record({}, { status: number })),
    body: record(
      {},
      {
        msgCode: number,
        msgId: text,
        msgBody: record(
          {},
          {
            operator: person,
            group: course,
            content: record(
              {},
              {
                node_id: text,
                node_name: text,
                name: text,
                class_id: text,
                class_name: text,
                be_join_role: number,
                /** who wants a copy of the course, and of what */
                applayer: record({}, { nickname: text, avatar: text, schoolShortName: text }),
                applayId: text,
                applayParams: anything,
                fromGroup: record({}, { name: text }),
                verify: number,
                verifier: record({}, { avatar: text }),
                merge_site_id: text,
                be_merge_site_id: text,
                be_merge_site_name: text,
                be_review_site_name: text,
                level: text,
                /** 1 accepted, or the text 2 for reviews */
                apply_status: anything,
                is_refuse: flag,
                /** 1: the class is gone */
                refuse_type: number,
                check_status: number,
                apply_time: time,
                school_name: text,
                feedback_title: text,
                reply_content: text,
                activity_id: text,
                activity_name: text,
              },
            ),
          },
        ),
      },
    ),
  },
);
/**
 * Follows from the reader of the same name, so a new field there needs no second edit here.
 */
export type MessageRecord = Read<typeof MessageRecord>;

/** An announcement among somebody's messages. */
export const AnnouncementRecord = record(
  { id: text },
  {
    msg_id: text,
    group_id: text,
    group_name: text,
    createdAt: time,
    status: number,
    content: record({}, { data: text }),
    body: record({}, { msgBody: record({}, { group: course }) }),
  },
);
/**
 * The course may come twice: flat as `group_id` and `group_name`, and nested in `body`, where
 * alone `cover_img` is named.
 */
export type AnnouncementRecord = Read<typeof AnnouncementRecord>;
