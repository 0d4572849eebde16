/*
 * Holds the store's data about courses, sub-groups, documents, uploads and dialogs, and maps each
 * home action to a small reducer. The records open at the moment sit in two nested groups of
 * defaults: sub-group data is part of course data, which is part of the whole state. Spreading one
 * of these groups over the state resets just that level, so closing a course also empties its
 * sub-group. Data for a newly opened course or sub-group must therefore arrive after the action
 * that opens it, or it is cleared again.
 */
import { HomeActions } from '#/actions';
import type { Keyed, Page } from '#/actions/action';
import { readDate } from '#/domain/dates';
import type { DialogRecord, ToastRecord, Upload } from '#/domain/dialog';
import { appendPage } from '#/domain/paging';
import type {
  AdvanceManager,
  AiMenu,
  Clipboard,
  CollectedDocument,
  Course,
  CourseConfig,
  CourseCounts,
  CourseNotice,
  CourseOutline,
  DocumentNode,
  DocumentTag,
  EndSetting,
  LiveClass,
  Member,
  RaisedHand,
  ResourceNode,
  Space,
  Subgroup,
  SubgroupMember,
  SubgroupSchema,
  Task,
  TeachingClass,
  UnDealTasks,
} from '#/domain/records';
import { first, ignore, keyed, list, paged, replace, slice, tree } from './slice';

/** What happened in a course on one day. */
type NoticeDay = { key: string; data: CourseNotice[] };

/** Belongs to the open sub-group. */
type SubgroupData = {
  /**
   * A tree kept as a flat list, like `courseResources` and `documents`; the nodes point to their
   * parents.
   */
  subgroupResources: ResourceNode[];
  subgroupTasks: Task[];
};

/** Belongs to the current course, and is cleared when it closes. */
type CourseData = SubgroupData & {
  /**
   * Empty while no course is open, so its `id` is then undefined.
   */
  course: Partial<Course>;
  /** minutes that the user has studied in the course */
  studyLength: { duration?: number };
  courseOutlines: CourseOutline[];
  courseResources: ResourceNode[];
  taskNotices: Task[];
  /**
   * Derived from the loaded pages: a later page flattens the days and groups them anew.
   */
  courseNotices: NoticeDay[];
  courseMembers: Member[];
  /** the running class */
  liveClass: Partial<LiveClass>;
  currentSubGroup: Partial<Subgroup>;
  subgroupSchemaList: SubgroupSchema[];
  /** by schema */
  subgroupList: Keyed<Subgroup>[];
  /** by sub-group */
  subgroupMembers: Keyed<SubgroupMember>[];
  /** by schema: members of the course who are in none of its sub-groups */
  subgroupNotInMembers: Keyed<Member>[];
  /** what the user is studying now */
  courseCurrentNode: Partial<ResourceNode>;
  courseClassList: TeachingClass[];
  /** by class */
  courseClassMembers: Keyed<Member>[];
  teamIntelligenceSetting: AiMenu[];
  teamFiledSetting: EndSetting;
  /**
   * In the order in which hands went up, as additions go to the end.
   */
  raiseHandUsers: RaisedHand[];
  /**
   * Latest first, unlike `raiseHandUsers`.
   */
  selectedHandUsers: RaisedHand[];
  teamAdvanceManager: AdvanceManager;
};

export type HomeState = CourseData & {
  /**
   * Its `type` can override the role that the user has in the course; see `userRoleSelector`.
   */
  selectSpace: Partial<Space>;
  homeStat: unknown;
  courseConfig: CourseConfig;
  /** `undefined` until it has loaded */
  teamCountNum: CourseCounts | undefined;
  /**
   * Stored as it comes; `homeStatSelector` picks the tasks that are due at a given time.
   */
  homeUnDealTasks: UnDealTasks;
  /** 1 running, 2 about to start, 3 over */
  teamTimeFlag: number;
  courseStuList: Course[];
  courseTeachList: Course[];
  courseVisitList: Course[];
  courseCollectList: Course[];
  clipboard: Partial<Clipboard>;
  remindSetting: ToastRecord;
  uploads: Upload[];
  alertDialog: DialogRecord;
  learnDialog: DialogRecord;
  documents: DocumentNode[];
  documentCollects: CollectedDocument[];
  documentTags: DocumentTag[];
};

/**
 * Serves both as part of `courseData` and as the reset when another sub-group opens. The empty
 * arrays are shared between resets, which works because reducers build new arrays instead of
 * changing old ones.
 */
const subgroupData: SubgroupData = {
  subgroupResources: [],
  subgroupTasks: [],
};

/**
 * What `clearCourseData` and a change of course put back. A field that must not outlive its course
 * belongs here; one placed directly in `initial` survives until `initHomeState`.
 */
const courseData: CourseData = {
  ...subgroupData,
  course: {},
  studyLength: {},
  courseOutlines: [],
  courseResources: [],
  taskNotices: [],
  courseNotices: [],
  courseMembers: [],
  liveClass: {},
  currentSubGroup: {},
  subgroupSchemaList: [],
  subgroupList: [],
  subgroupMembers: [],
  subgroupNotInMembers: [],
  courseCurrentNode: {},
  courseClassList: [],
  courseClassMembers: [],
  teamIntelligenceSetting: [],
  teamFiledSetting: {},
  raiseHandUsers: [],
  selectedHandUsers: [],
  teamAdvanceManager: {},
};

/**
 * Hiding a dialog puts this whole record back, so that no title, text or action of the last one
 * remains.
 */
const closed: DialogRecord = { visible: false, title: '', content: '', actions: [] };

/**
 * Returned as the same object by `initHomeState`, so selectors that compare by reference see equal
 * fields after repeated resets.
 */
const initial: HomeState = {
  ...courseData,
  selectSpace: {},
  homeStat: {},
  courseConfig: {},
  teamCountNum: undefined,
  homeUnDealTasks: { unCheck: [], unFinish: [] },
  teamTimeFlag: 1,
  courseStuList: [],
  courseTeachList: [],
  courseVisitList: [],
  courseCollectList: [],
  clipboard: {},
  remindSetting: { visible: false, content: '', icon: '' },
  uploads: [],
  alertDialog: closed,
  learnDialog: closed,
  documents: [],
  documentCollects: [],
  documentTags: [],
};

/** Entries of the feed have no id, so their content identifies them. */
const noticeId = ({ createdAt, body }: CourseNotice) => JSON.stringify([createdAt, body]);
/** Groups notices by day, in the order in which the days occur. */
function groupByDay(notices: CourseNotice[]): NoticeDay[] {
  // A Map keeps the order of first insertion, so a day stays where it first occurred even when its
  // notices are not adjacent. Notices of 2 March, 1 March and 2 March give two groups: 2 March
  // with two notices, then 1 March with one.
  const byDay = new Map<string, CourseNotice[]>();
  for (const notice of notices) {
    const day = readDate(notice.createdAt).format('YYYY-MM-DD');
    byDay.set(day, [...(byDay.get(day) ?? []), notice]);
  }
  return Array.from(byDay, ([key, data]) => ({ key, data }));
}

/** Opening another course or sub-group clears the data of the previous one, or it would show until the new data comes. */
const replaceOpen =
  <Field extends 'course' | 'currentSubGroup'>(field: Field, data: Partial<HomeState>) =>
  (state: HomeState, record: HomeState[Field]): HomeState => ({
    ...state,
    ...(record.id !== state[field].id && data),
    [field]: { ...record },
  });

/**
 * Reducers are stored by action type, so registering an action twice would leave only the later
 * reducer in force.
 */
export const home = slice(initial, (on) => {
  on(HomeActions.initHomeState, () => initial);
  // The lists of courses, the clipboard, documents and uploads stay, as they don't belong to a
  // single course.
  on(HomeActions.clearCourseData, (state) => ({ ...state, ...courseData }));

  on(HomeActions.setSelectSpace, replace('selectSpace'));
  on(HomeActions.setStat, replace('homeStat'));
  on(HomeActions.setCourseConfig, replace('courseConfig'));

  on(HomeActions.setTeamCountNum, replace('teamCountNum'));
  on(HomeActions.setTeamTimeFlag, replace('teamTimeFlag'));
  on(HomeActions.setTeamStudentList, replace('courseStuList'));
  on(HomeActions.setTeamTeacherList, replace('courseTeachList'));
  // A change can update or remove a course here, but `add` returns the old list, and the state
  // object then stays the same.
  on(HomeActions.setOneStudyGroup, list<Course>()('courseStuList', 'id', { add: ignore }));
  on(HomeActions.setOneTeachGroup, list<Course>()('courseTeachList', 'id', { add: ignore }));
  // Page 1 starts the list afresh; later pages are appended, with the `id` as identity.
  on(HomeActions.setTeamVisitList, paged('courseVisitList'));
  on(HomeActions.setTeamCollectList, paged('courseCollectList'));

  // A record with the same `id` only replaces `course`, so a refresh keeps members, tasks and
  // resources. Going from course 1 to course 2 empties them first and then sets the new record,
  // which is why the field is written last.
  on(HomeActions.setCourse, replaceOpen('course', courseData));
  on(HomeActions.setTeamFiledSetting, replace('teamFiledSetting'));
  on(HomeActions.setTeamAdvanceManager, replace('teamAdvanceManager'));
  on(HomeActions.setTeamIntelligenceSet, replace('teamIntelligenceSetting'));
  on(HomeActions.setStudyLearnLength, replace('studyLength'));
  // Only a full load or an update of one chapter changes the outline; `add` and `delete` leave it
  // alone.
  on(HomeActions.setCourseOutline, list<CourseOutline>()('courseOutlines', 'id', { add: ignore, remove: ignore }));
  // One day can span two pages, so the stored days are flattened before the new page is joined and
  // grouped. If page 1 ends with two notices of a day and page 2 begins with a third, the result
  // is one group of three, not two groups with the same key.
  on(HomeActions.setCourseNotices, (state, { page, data }: Page<CourseNotice>) => ({
    ...state,
    courseNotices: groupByDay(
      page === 1
        ? data
        : appendPage(
            state.courseNotices.flatMap((day) => day.data),
            data,
            noticeId,
          ),
    ),
  }));

  // The `tree` rule makes `delete` take the whole branch; an `id` that is not in the list changes
  // nothing.
  on(HomeActions.setGroupResources, list<ResourceNode>()('courseResources', 'id', tree));
  on(HomeActions.recordCurrentNode, replace('courseCurrentNode'));
  on(HomeActions.clearCurrentNode, (state) => ({ ...state, courseCurrentNode: {} }));

  on(HomeActions.setUnDealTasks, replace('homeUnDealTasks'));
  on(HomeActions.setTaskNotices, replace('taskNotices'));
  // `isSub` tells which of the two task lists holds the task. The fields in `data` are laid over
  // the old ones, so a partial change is enough, and an unknown `id` alters no task.
  on(HomeActions.updateOneTask, (state, { id, isSub, data }) => {
    const field = isSub ? 'subgroupTasks' : 'taskNotices';
    return { ...state, [field]: state[field].map((task) => (task.id === id ? { ...task, ...data } : task)) };
  });

  // Members are identified by `user_id`, not by an `id` as most records here are.
  on(HomeActions.setGroupMembers, list<Member>()('courseMembers', 'user_id', { add: ignore }));
  on(
    HomeActions.setClassList,
    list<TeachingClass>()('courseClassList', 'class_id', {
      // A new class goes to the top. An entry with the same `class_id` is dropped first, since the
      // list may already have been loaded with it.
      add: (all, added) => [added, ...all.filter(({ class_id }) => class_id !== added.class_id)],
      // Takes only the name from the change; the other fields of the stored class stay, even if
      // the change carries them.
      put: (old, { class_name }) => ({ ...old, class_name }),
    }),
  );
  // Replaces the members of one class and leaves those of other classes as they are.
  on(HomeActions.setClassMemberList, keyed('courseClassMembers'));

  on(HomeActions.setLiveClass, replace('liveClass'));
  on(
    HomeActions.setRaiseHandUsers,
    list<RaisedHand>()('raiseHandUsers', 'user_id', {
      // A user who is already in the list keeps the earlier place. Returning the same array tells
      // `list` that nothing changed, so the state keeps its identity too.
      add: (all, hand) => (all.some(({ user_id }) => user_id === hand.user_id) ? all : [...all, hand]),
      put: ignore,
    }),
  );
  // Additions go to the front without a comparison of ids, and `delete` has no effect: an entry
  // stays until a new list is set or the course data is cleared.
  on(
    HomeActions.setSelectedHandUsers,
    list<RaisedHand>()('selectedHandUsers', 'student_raise_hand_id', { add: first, remove: ignore }),
  );

  // Clears only the resources and tasks of the sub-group. The lists keyed by schema or sub-group
  // stay, because they hold the data of several at once.
  on(HomeActions.setCurrentSubGroup, replaceOpen('currentSubGroup', subgroupData));
  on(HomeActions.setSubgroupSchemaList, list<SubgroupSchema>()('subgroupSchemaList', 'id'));
  on(HomeActions.setSubGroupList, keyed('subgroupList'));
  on(HomeActions.setMembersInSubgroup, keyed('subgroupMembers'));
  on(HomeActions.setMembersNotInSubgroup, keyed('subgroupNotInMembers'));
  on(HomeActions.setResourcesInSubgroup, list<ResourceNode>()('subgroupResources', 'id', tree));
  on(HomeActions.setSubgroupTasks, replace('subgroupTasks'));

  on(HomeActions.setClipboard, replace('clipboard'));
  on(HomeActions.setDocuments, list<DocumentNode>()('documents', 'id', tree));
  on(HomeActions.setDocumentCollects, list<CollectedDocument>()('documentCollects', 'id'));
  // For `put` the payload is just the new name, a string, so the rule writes it into the old
  // record; the default rule would store the string in place of the tag.
  on(
    HomeActions.setDocumentTags,
    list<DocumentTag, string>()('documentTags', 'id', { put: (old, name) => ({ ...old, name }) }),
  );

  on(HomeActions.setRemindModalSetting, replace('remindSetting'));
  on(HomeActions.setUploads, replace('uploads'));
  // Starts from a new record, not from the last dialog, so fields that the payload omits are
  // absent. The payload is spread last, so a `visible` in it would win.
  on(HomeActions.showAlertDialog, (state, dialog) => ({ ...state, alertDialog: { visible: true, ...dialog } }));
  on(HomeActions.hideAlertDialog, (state) => ({ ...state, alertDialog: closed }));
  on(HomeActions.showLearnDialog, (state, dialog) => ({ ...state, learnDialog: { visible: true, ...dialog } }));
  on(HomeActions.hideLearnDialog, (state) => ({ ...state, learnDialog: closed }));
});
