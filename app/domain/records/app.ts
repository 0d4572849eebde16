/*
 * Readers that check and convert server data in place, each paired with a type derived from it, so
 * a changed field changes both.
 */
import { anything, flag, list, number, type Read, record, text, time } from '../read';

/** The user's credentials for the message service. */
export const ImSignature = record({ userID: text, userSig: text }, { SDKAppID: anything });
export type ImSignature = Read<typeof ImSignature>;

/**
 * A `version_code` of '12' becomes 12; without a finite number the whole record is undefined.
 */
export const VersionInfo = record(
  { version_code: number },
  {
    version_name: text,
    /** items separated by # */
    update_log: text,
    download_url: text,
    is_forced: flag,
  },
);
export type VersionInfo = Read<typeof VersionInfo>;

export const NoticeAttachment = record({ id: text }, { filename: text, mimetype: text, addtime: time });
export type NoticeAttachment = Read<typeof NoticeAttachment>;

/**
 * Attachments without an id are dropped; if none of several is readable, the field goes but the
 * notice stays.
 */
export const SystemNotice = record(
  { endTime: time },
  {
    title: text,
    /** HTML */
    content: text,
    attachmentInfoList: list(NoticeAttachment),
  },
);
export type SystemNotice = Read<typeof SystemNotice>;
