/**
 * What the server sends, one interface a record. Only the fields that the app reads are named; all others travel along.
 * Times are texts as the server writes them. Yes and no are often 2 and 1.
 */

/* People */

/** 1 student, 2 assistant, 3 course creator, 4 teacher, 5 supervisor, 6 administrator, 7 visitor, 8 reviewer */
export type Role = number;

/** The signed-in user. Right after a sign-in only the first fields are there. */
export interface User {
  /** known by this id in courses */
  id: string;
  /** known by this id to the account service */
  userId: string;
  realname: string;
  nickname: string;
  avatar: string;
  mobile?: string;
  email?: string;
  schools?: SchoolMembership[];
  /** the user's level; sizes in megabytes */
  fileCapacity?: {
    caseName?: string;
    perFileSize?: number;
    totalFileSize?: number;
    totalVideoFileSize?: number;
    selfCreateSiteCount?: number;
  };
  /** a student at every school, teacher at none */
  isRealStudent?: boolean;
  manageSpaces?: Space[];
}

export interface SchoolMembership {
  schoolId?: string;
  schoolInfo?: { id?: string; schoolName?: string };
}

/** What a sign-in answers, with the user's own fields beside the tokens. */
export interface LoginResult extends User {
  access_token: string;
  refresh_token: string;
  authorId: string;
  /** a phone number is bound */
  phoneStatus?: boolean;
  weakPass?: boolean;
  passwordExpiredStatus?: boolean;
  /** there are more spaces than the teaching one */
  need_select_space: boolean;
}

/** The last sign-in form, so that the same screen can fill itself in again. */
export interface RememberedLogin {
  type: 'orvia' | 'idCard' | 'idAuth';
  username: string;
  password: string;
  checked: boolean;
  schoolCertify?: string;
}

/** One of the places a user may work in, such as teaching or supervision. */
export interface Space {
  type: 'teaching' | 'manager' | 'supervision' | 'review';
  title: string;
  role?: string;
  sort?: number;
  schoolId?: string;
  schoolName?: string;
  departmentName?: string;
  domainName?: string;
  roleSpace?: string;
}

/** The user's account with the resource service. */
export interface AuthStore {
  /** `node_key` is the digest of the reading password; none when the user has set none */
  user?: { node_key?: string | null };
  profile?: { preferences?: { notebook?: Record<string, unknown> } };
}

/** Somebody in a course. */
export interface Member {
  user_id: string;
  nickname: string;
  role: Role;
  group_id?: string;
  class_id?: string;
  /** added from the list of classes */
  class_name?: string;
  student_number?: string;
  online?: number;
  online_status?: string;
  /** -1 may speak, anything else is muted */
  ban?: number;
  last_join_time?: string;
  mobile?: string;
  email?: string;
}

/** Somebody's wish to join a course, as the message that tells of it. */
export interface Application {
  id: string;
  fromAccount: string;
  createdAt: string;
  /** the first one counts: 2 agreed, 3 refused, else open */
  msgStatus?: { status: number }[];
  body: {
    msgId: string;
    msgBody: {
      operator: { id: string; nickname: string; role: Role };
      content?: { class_id?: string; class_name?: string };
    };
  };
}

/* Courses */

export interface Course {
  id: string;
  name: string;
  /** the number by which people find the course */
  key: string;
  /** the signed-in user's role in it */
  role: Role;
  teachers?: Pick<Member, 'role' | 'nickname'>[];
  member_count?: number;
  /** the course's id with the course platform */
  site_id: string;
  cover_img?: string;
  /** text on the course's card */
  custom_info?: string;
  description?: string;
  /** 1 private, 2 its members, 3 its school, 4 everyone */
  public_type?: '1' | '2' | '3' | '4';
  /** 1 after approval, 2 freely, 3 nobody */
  join_type?: number;
  lock?: number;
  /** 1 archived */
  filed?: number;
  /** 2 when the user who searched is in it already */
  member_staus?: number;
  creator?: string;
  /** 2 opened by a teacher, 0 and 1 by the school */
  origin_type?: string;
  /** 1 ordinary, 2 MOOC */
  course_property?: string;
  /** 1 while a class is running */
  course_status?: number | null;
  start_time?: string;
  end_time?: string;
  created_at: string;
  term_name?: string;
  term_code?: string;
  school_id?: string;
  school_name?: string | null;
  domain_name?: string;
  department_name?: string;
  visit_number?: number;
  is_resource_auto_public?: boolean;
  enshrine_status?: boolean;
}

/** How many courses the user studies (`s`) and teaches (`t`): 1 running, 2 about to start, 3 over. */
export type CourseCounts = Partial<Record<'s1' | 's2' | 's3' | 't1' | 't2' | 't3', number>>;

/** Limits that hold for every course. */
export interface CourseConfig {
  group_member_number?: number;
  mooc_group_member_number?: number;
}

/** What students may still see once the course is over. */
export interface EndSetting {
  can_watch_module?: number[];
}

export interface CourseOutline {
  id: string;
  title: string;
  /** 0 is the head */
  sort_position: number;
  content: string;
}

/** An assistant that teachers may switch on for students. */
export interface AiMenu {
  menuId: string;
  menuCode: string;
  menuName: string;
  /** 1 on, 0 off */
  stuStatus: number;
  siteId: string;
}

export interface AdvanceManager {
  robot_helper?: AiMenu[];
  intelligent_helper?: AiMenu[];
}

/** Something that happened in a course, as the classroom channel and the course's feed tell it. */
export interface CourseEvent {
  msgCode: number;
  msgBody: {
    operator?: { id: string; nickname: string };
    group?: { id: string; name: string };
    subgroup?: { id: string; group_id: string; schemas_id: string; name: string };
    content?: Record<string, unknown>;
  };
}

/** An entry of the course's feed. */
export interface CourseNotice {
  createdAt: string;
  body: CourseEvent;
}

export interface TeachingClass {
  class_id: string;
  class_name: string;
  group_id?: string;
  member_count?: number;
}

/* Resources and documents */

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

/** The content of one folder below the root; `attribute` is the folder's id. */
export interface SubResourceGroup<Node = ResourceNode> {
  attribute: string;
  allData: Node[];
  parent_id?: string;
  name?: string;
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

/* Tasks */

export interface Task {
  /** the task's own id; the course's list puts its resource's id here */
  id: string;
  task_id: string;
  /** the resource that was published */
  node_id: string;
  group_id: string;
  group_name?: string;
  name: string;
  /** type of the resource */
  type: number;
  mimetype?: string;
  quote_id?: string;
  paper_id?: string;
  published?: number;
  /** 1 watching, 2 homework, 3 practice, 4 test, 5 questionnaire, 6 discussion */
  task_type: number;
  /** 1 single students, 2 groups, 3 everybody */
  assign_to_type: number;
  /** in groups: 1 each member hands in, 2 one for all */
  finish_type?: number;
  start_time: string;
  end_time: string;
  created_at?: string;
  /** 1 a teacher marks, 2 several do, 3 students mark themselves, 4 each other */
  mark_mode?: number;
  mark_end_time?: string;
  /** 2 once the user has finished it */
  finish?: number;
  operator_id?: string;
  /** in reminders: 4 waits for the user's marks, 1 for the user's work */
  task_role?: number;
  /** 3 when new marks could not be assigned */
  distribute_status?: number;
  /** added when the list loads */
  _formatKey?: 'student' | 'teacher';
  _isSurveyTask?: boolean;
  _assignTypeText?: string;
  _taskTypeText?: string;
}

/** What waits for the user: tasks to mark and tasks to finish. */
export interface UnDealTasks {
  unCheck: Task[];
  unFinish: Task[];
}

/* Sub-groups */

/** One way to divide a course. */
export interface SubgroupSchema {
  id: string;
  group_id: string;
  title: string;
  /** 1 assigned, 2 at random, 3 free */
  type: number;
  /** 2: the teaching classes, shown as a scheme */
  schema_type?: number;
  /** 2 locked */
  lock?: number;
  created_at: string;
  /** about the signed-in user */
  is_student?: boolean;
  is_joined?: boolean;
  /** only in the answer to its creation */
  subgroups?: Subgroup[];
}

export interface Subgroup {
  id: string;
  group_id: string;
  subgroup_schemas_id: string;
  group_name: string;
  group_number: number;
  creator_id?: string;
  /** planned */
  member_counts?: number;
  actual_member_counts?: number | string;
  /** the signed-in user is in it */
  user_exists?: boolean;
  /** its scheme's */
  type?: number;
  members?: SubgroupMember[];
}

export interface SubgroupMember {
  user_id: string;
  group_id: string;
  subgroup_groups_id: string;
}

/* Live classes */

/** One meeting of a course; requests call its id `course_id` and the course's `group_id`. */
export interface LiveClass {
  id: string;
  group_id: string;
  /** students see what the teacher plays */
  is_sync_resource?: boolean;
  played_courseware?: Courseware[];
  coursewares?: Courseware[];
}

/** A resource as it is used in a class. */
export interface Courseware {
  id?: string;
  node_id: string;
  /** the folder of the resource */
  parent_id?: string;
  resource_id?: string;
  quote_id?: string;
  group_id?: string;
  course_id?: string;
  name?: string;
  courseware_name?: string;
  /** type of the resource */
  courseware_type?: number;
  /** 1 playing, 2 played */
  courseware_status?: number;
  mimetype?: string;
  finish_teaching?: number;
}

export interface RaisedHand {
  student_raise_hand_id: string;
  user_id: string;
  nickname: string;
  class_name?: string;
  student_number?: string;
  star?: number;
  is_selected?: boolean | number;
  /** 2 up, 1 down */
  hand_status?: number;
}

/** The teacher lets students rush for an answer. */
export interface Rush {
  rush_id: string;
  course_id: string;
  /** seconds */
  duration: number;
  /** places */
  count: number;
  theme_content?: string;
  is_end?: boolean;
}

export interface RushTaker {
  user_id: string;
  nickname?: string;
  username?: string;
  class_id?: string;
  class_name?: string;
  student_number?: string;
  star?: number;
}

export interface RushTask {
  rush_activity_id: string;
  course_id?: string;
  /** seconds */
  activity_time?: number;
  is_end?: boolean;
  is_restart?: boolean;
}

/** Whom the class picked: a student or a group. */
export interface PickedPerson {
  id: string;
  nickname: string;
  subgroup_schemas_name?: string;
  group_id: string;
  /** 1 student, 2 group */
  choice_type: number;
  /** 1 appointed, 2 at random, 3 by the drum, 4 by number */
  pick_type: number;
}

/** Stars that the teacher gave for an answer in class. */
export interface Evaluation {
  star: number;
  random?: number | string;
  be_evaluator_user_id: string;
  be_evaluator_nickname: string;
  be_evaluator_class_name?: string;
  be_evaluator_student_number?: string;
}

/* Messages */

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

/* The app itself */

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
