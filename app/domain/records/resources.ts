/** A folder, note, file, question set … in a tree. */
export interface ResourceNode {
  id: string;
  /** the folder it lies in; '1' marks the root */
  parent_id: string;
  group_id: string;
  name: string;
  /** 1 folder, 2 note, 3 mind map, 6 file, 7 questions, 8 discussion, 9 video, 10 audio, 11 teaching design */
  type: number;
  /** the content that the node stands for */
  quote_id?: string;
  /** the same, once the node has been opened */
  paper_id?: string;
  mimetype?: string;
  property?: { mimetype?: string; media_id?: string };
  /** the stored video, when a single node is asked for */
  resource?: { id: string; video_id?: string };
  sort_position?: number;
  /** 2 deleted */
  del?: number;
  /** 2 students see it */
  public?: number;
  /** 2 students may download it */
  download?: number;
  /** 1 a task is published on it */
  published?: number;
  /** 1 taught in a class */
  finish_teaching?: number;
  creator?: string;
  tag?: string;
  start_time?: string;
  task_id?: string;
  task_type?: number;
  assign_to_type?: number;
  finish_type?: number;
  subgroup_schemas_id?: string;
  subgroup_groups_id?: string;
  /** the sub-group in whose tree it lies */
  subgroup_id?: string;
  /** it came into the sub-group from elsewhere */
  from_share?: boolean;
  /** shown to students outside the sub-group */
  is_shared?: boolean;
  /** added when the tree loads */
  _formatKey?: 'student' | 'teacher';
  _isSurveyTask?: boolean;
  _assignTypeText?: string;
  _taskTypeText?: string;
}

/** A node that is about to be made, with what its type needs. */
export interface NewNode {
  name: string;
  type: number;
  /** uploaded files */
  files?: unknown[];
  /** an uploaded video */
  info?: unknown;
  /** a discussion */
  description?: string;
  open_anonymous_mode?: boolean;
  start_time?: string;
  end_time?: string;
}

export interface DocumentNode {
  id: string;
  parent_id: string;
  name: string;
  /** as for resources */
  type: number;
  state?: string;
  /** guarded by the reading password */
  is_locked?: boolean;
  is_shared?: boolean;
  /** 1 only for friends */
  share_type?: number;
  is_copyable?: boolean;
  created_at: string;
  updated_at?: string;
  shared_at?: string;
  /** none for ever */
  expired_at?: string | number | null;
  creator?: string;
  quote_id?: string;
  mimetype?: string;
  property?: { mimetype?: string; media_id?: string };
}

export interface CollectedDocument extends DocumentNode {
  collection_id: string;
}

export interface DocumentTag {
  id: string;
  name: string;
  /** `sys` for those that everybody has */
  type?: string;
}

/** A resource or document that waits to be pasted. */
export interface Clipboard {
  type: string;
  id: string;
  quoteId?: string;
  source: 'group' | 'subgroup' | 'document';
  groupId?: string;
}

/** Where a stored file is to be had. */
export interface FileAddress {
  url: string;
  audio_transcode_url?: string;
}

/** What a player needs for a video; `play_auth` is missing until the video is ready. */
export interface VideoPlay {
  video_id: string;
  play_auth?: string;
  duration?: number;
  private_vod?: { client_id: string; private_url: string }[];
}

/** How far the user has watched, in seconds. */
export interface WatchRecord {
  played?: number;
  duration?: number;
  watched_duration?: number;
}
