export interface VersionInfo {
  version_code: number;
  version_name: string;
  /** items separated by # */
  update_log: string | null;
  download_url: string;
  is_forced: boolean;
}

export interface NoticeAttachment {
  id: string;
  filename: string;
  mimetype?: string;
  addtime?: string;
}

export interface SystemNotice {
  title: string;
  /** HTML */
  content: string | null;
  endTime: string;
  attachmentInfoList?: NoticeAttachment[] | null;
}
