import { flag, list, number, type Read, type Reader, record, text, time, withDefault } from '../read';

const property = record({}, { mimetype: text, media_id: text });

export const resourceBaseFields = {
  id: text,
  /** the folder it lies in; '1' marks the root */
  parent_id: text,
  group_id: withDefault(text, ''),
  name: withDefault(text, ''),
  /** 1 folder, 2 note, 3 mind map, 6 file, 7 questions, 8 discussion, 9 video, 10 audio, 11 teaching design */
  type: withDefault(number, 0),
};
/** The optional fields of a resource. */
export const resourceFields = {
  /** the content that the node stands for */
  quote_id: text,
  /** the same, once the node has been opened */
  paper_id: text,
  mimetype: text,
  property,
  /** the stored video with its length in seconds, if a single node was requested */
  resource: record({}, { id: text, video_id: text, duration: number }),
  sort_position: number,
  /** 2 deleted */
  del: number,
  /** 2 students see it */
  public: number,
  /** 2 students may download it */
  download: number,
  /** 1 a task is published on it */
  published: number,
  /** 1 taught in a class */
  finish_teaching: number,
  creator: text,
  tag: text,
  start_time: time,
  end_time: time,
  task_id: text,
  task_type: number,
  /** as for tasks */
  mark_mode: number,
  mark_end_time: time,
  /** the task can still be finished after its end */
  is_allow_after_submitted: flag,
  assign_to_type: number,
  finish_type: number,
  subgroup_schemas_id: text,
  subgroup_groups_id: text,
  /** the sub-group in whose tree it lies */
  subgroup_id: text,
  /** it came into the sub-group from elsewhere */
  from_share: flag,
  /** shown to students outside the sub-group */
  is_shared: flag,
};
/** A folder, note, file, question set … in a tree. */
export const ResourceNode = record(resourceBaseFields, resourceFields);
export type ResourceNode = Read<typeof ResourceNode> & {
  /** added when the tree loads */
  _formatKey?: 'student' | 'teacher';
  _isSurveyTask?: boolean;
  _assignTypeText?: string;
  _taskTypeText?: string;
};

const DELETED = 2;
/** All resources of a course or sub-group. The server lists deleted ones, too. */
export const ResourceTree: Reader<ResourceNode[]> = (value) =>
  list(ResourceNode)(value)?.filter(({ del }) => del !== DELETED);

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

const documentFields = {
  name: text,
  /** as for resources */
  type: number,
  state: text,
  /** locked by the reading password */
  is_locked: flag,
  is_shared: flag,
  /** 1 only for friends */
  share_type: number,
  is_copyable: flag,
  created_at: time,
  updated_at: time,
  shared_at: time,
  /** none for ever */
  expired_at: time,
  creator: text,
  quote_id: text,
  mimetype: text,
  property,
  /**
   * the stored video, if a single document was requested: `video_id` for the user's own, `resource` for one that
   * somebody else shares
   */
  video_id: text,
  resource: record({}, { id: text, video_id: text }),
};
export const DocumentNode = record({ id: text, parent_id: text }, documentFields);
export type DocumentNode = Read<typeof DocumentNode> & {
  /** opened with the reading password on this device; `is_locked` stays as on the server */
  _isUnlocked?: boolean;
};

const shareFields = {
  parent_id: text,
  ...documentFields,
  /** days until the share ends, negative once it is over; none for ever */
  expired_at: text,
};
export const CollectedDocument = record({ id: text, collection_id: text }, shareFields);
export type CollectedDocument = Read<typeof CollectedDocument>;

/** One of the documents that a shared folder holds, at any depth. */
export const SharedDocument = record(
  { id: text },
  {
    ...shareFields,
    /** set if it is among the user's favourites */
    is_collected: record({}, { collection_id: text }),
  },
);
export type SharedDocument = Read<typeof SharedDocument>;

export const DocumentTag = record(
  { id: text },
  {
    name: text,
    /** `sys` for those that everybody has */
    type: text,
  },
);
export type DocumentTag = Read<typeof DocumentTag>;

/** A resource or document that waits to be pasted. */
export interface Clipboard {
  type: string;
  id: string;
  quoteId?: string;
  source: 'group' | 'subgroup' | 'document';
  groupId?: string;
}

/** A resource that the user has opened before. */
export const ViewedResource = record(
  { id: text },
  { name: text, type: number, mimetype: text, parent_id: text, view_time: time },
);
export type ViewedResource = Read<typeof ViewedResource>;

/** A knowledge point or tag of a resource. */
export const Knowledge = record(
  { title: text },
  {
    id: text,
    /** the graph it belongs to, and its place there */
    kg_name: text,
    kg_vertic_id: text,
    knowledge_id: text,
  },
);
export type Knowledge = Read<typeof Knowledge>;

/** A recommendation, which may lack its folder. */
export const RecommendedResource = record(
  { ...resourceBaseFields, parent_id: withDefault(text, '') },
  { ...resourceFields, knowledges: list(Knowledge) },
);
export type RecommendedResource = Read<typeof RecommendedResource>;

/** The user's access to a resource whose QR code was scanned. */
export const ResourceAccess = record({ is_can_access: flag }, { is_in_group: flag, roles: list(number) });
export type ResourceAccess = Read<typeof ResourceAccess>;
