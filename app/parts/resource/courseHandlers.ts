/*
 * Turns what users do with a course's resources into navigation, requests and store actions.
 * `courseHandlers` binds a course, a folder and a `CourseKind` to one set of handlers; the kind
 * supplies what differs between standard and MOOC courses, such as routes and the way tasks are
 * published. Changes wrapped in `ifNotEnded` are checked against the course when they are called.
 * Publishing a question set in a standard course takes the longest path: pending edits are saved,
 * the paper and perhaps its scores are fetched, and then a screen opens.
 */
import { HomeActions } from '#/actions';
import type { Course, NewNode, ResourceNode } from '#/domain/records';
import { judgeRoleIsPreviewWeight, STUDENT } from '#/domain/roles';
import { isPublished } from '#/domain/tasks';
import { getAllSubResources, NodeType } from '#/domain/tree';
import { cancelButton, confirmButton, showAlertDialog } from '#/feedback/dialog';
import { judgeQuestionCanPublished, showQuestionSimplingRemind } from '#/feedback/questions';
import { dispatchWithSpinner, withSpinner } from '#/feedback/toast';
import { waitUntilSaved } from '#/flows/texts/saving';
import { HomeApi } from '#/net/api';
import { localPath } from '#/net/localPath';
import { localPage } from '#/platform/localPage';
import { currentScreen, push } from '#/session/navigation';
import { dispatchAsync, readState } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import { copyFrom, unlessEnded } from './nodeActions';
import { openNode } from './openNode';

/**
 * The value of `is_sampling` for which `setQuestionTask` also checks the scores.
 */
const SAMPLED = 2;

/** All of these routes show the same screen; they record where the user came from. */
export type FolderRoute =
  'courseFolder' | 'courseMoocFolder' | 'courseSupervisionFolder' | 'courseReviewFolder' | 'courseVisitFolder';

/** What differs between kinds of courses. */
export type CourseKind = {
  folderRoute: FolderRoute;
  archiveRoute: 'courseTaskArchive' | 'courseMoocTaskArchive';
  isMooc: boolean;
  /** Whether to explain the consequences before a whole folder becomes visible. */
  confirmsFolders: boolean;
  /**
   * `editQuestions` is already bound to the node. `moocKind` ignores it.
   */
  setTask: (node: ResourceNode, editQuestions: () => void) => void;
};

/**
 * For example, an unpublished node "A" gives "A-发布任务", and a published one "A-修改发布".
 */
const taskTitle = (node: ResourceNode) => `${node.name}-${isPublished(node) ? '修改发布' : '发布任务'}`;

const folderNotice = `1.对文件夹【设置学生可见】只是对文件夹内的课件资源进行批量设置，之后再创建的新资源并非学生可见。
2.作业/测练必须发布任务后学生才能查看与参与，无法设置学生可见`;

/** Question sets are checked before they are published. For a published one, only its scores are checked. */
async function setQuestionTask(node: ResourceNode, editQuestions: () => void) {
  const { group_id = '', quote_id: paper_id = '' } = node;
  const hasTask = isPublished(node);
  // Remembered before the first wait, so that nothing opens over another screen if the user has
  // moved on meanwhile.
  const screen = currentScreen();
  // Must come before the query, or the paper could be fetched without the latest edits.
  await waitUntilSaved(paper_id);
  const paper = await HomeApi.queryPaper({ paper_id });
  const isSampled = paper?.success && paper.data.is_sampling === SAMPLED;
  const scores = isSampled ? await HomeApi.checkSurveyScore({ group_id, paper_id }) : undefined;
  if (!screen.isOnTop()) return;
  // Stops here for published sets too; `hasTask` tells the reminder which case it is.
  if (scores?.success && scores.data?.results.length) return showQuestionSimplingRemind(hasTask);
  const task = { item: node, title: taskTitle(node) };
  // A task can be revoked even if its questions could not be loaded.
  if (hasTask) return push('courseQuesTaskMoreSetting', task);
  // A sampled paper whose scores could not be checked goes no further. `isSampled` is tested as
  // well because `scores` is also undefined for papers that need no such check.
  if (!paper?.success || (isSampled && !scores?.success)) return;
  judgeQuestionCanPublished(paper.data.questions, () => push('courseQuesTaskSetting', task), editQuestions);
}

export const standardKind: CourseKind = {
  folderRoute: 'courseFolder',
  archiveRoute: 'courseTaskArchive',
  isMooc: false,
  confirmsFolders: true,
  // Question sets need requests before a screen can open, hence the spinner; other nodes go
  // straight to their settings.
  setTask(node, editQuestions) {
    if (node.type === NodeType.questions) return void withSpinner(() => setQuestionTask(node, editQuestions));
    push('courseCommonTaskSetting', { item: node, title: taskTitle(node) });
  },
};

export const moocKind: CourseKind = {
  folderRoute: 'courseMoocFolder',
  archiveRoute: 'courseMoocTaskArchive',
  isMooc: true,
  confirmsFolders: false,
  setTask(node) {
    const isQuestions = node.type === NodeType.questions;
    push(isQuestions ? 'courseMoocQuesTaskSetting' : 'courseMoocCommonTaskSetting', {
      item: node,
      title: taskTitle(node),
    });
  },
};

type Options = {
  course: Partial<Course>;
  /** id of the folder for new resources; undefined until the tree has loaded */
  folder?: string;
  /**
   * Passed on to `openNode`; the other handlers don't call it.
   */
  refresh: () => void;
  kind?: CourseKind;
};

/** What users can do with resources in a course's home and folders. */
export function courseHandlers({ course, folder, refresh, kind = standardKind }: Options) {
  const { id: group_id = '' } = course;
  // Read at each call, so handlers created earlier still see the current role.
  const role = () => readState(userRoleSelector);
  // Uses the `course` given here, so the handlers have to be created again when the course
  // changes.
  const ifNotEnded = unlessEnded(course);

  const editQuestions = ({ quote_id = '' }: ResourceNode) => {
    // The ids are encoded because they become segments of the page's path.
    const path = localPath(`examEditor/${encodeURIComponent(group_id)}/${encodeURIComponent(quote_id)}`);
    push('localWeb', { title: '问答编辑', source_url: localPage(path) });
  };

  return {
    open(node: ResourceNode) {
      if (node.type === NodeType.folder) return push(kind.folderRoute, { item: node, title: `文件夹-${node.name}` });
      // Not awaited: opening a resource doesn't depend on the history being recorded.
      const recordView = () => void HomeApi.recordResourceHistory({ group_id, resource_id: node.id });
      // Observers have no history.
      const onOpen = judgeRoleIsPreviewWeight(role()) ? undefined : recordView;
      void openNode(node, { role: role(), isMooc: kind.isMooc, refresh, onOpen });
    },

    remove: ifNotEnded((node: ResourceNode) =>
      dispatchWithSpinner(
        HomeActions.deleteGroupResource({
          node_id: node.id,
          group_id,
          isFolder: node.type === NodeType.folder,
        }),
      ),
    ),
    // Returns the promise, as `setTag` does, so that the caller can wait for the answer. Both use
    // the same action with a different field.
    rename: (node: ResourceNode, name: string) => dispatchAsync(HomeActions.updateResourceNodeInfo({ node, name })),
    setTag: (node: ResourceNode, tag: string) => dispatchAsync(HomeActions.updateResourceNodeInfo({ node, tag })),
    setPublic: ifNotEnded((node: ResourceNode, toPublic: boolean) => {
      const isFolder = node.type === NodeType.folder;
      // Read when the user acts, so a folder's content is taken from the current tree rather than
      // from the time the handlers were created.
      const tree = readState(({ home }) => home.courseResources);
      const nodes = isFolder ? getAllSubResources(tree, node.id) : [node];
      const sendRequest = () =>
        dispatchWithSpinner(HomeActions.setPublicResources({ nodes, group_id, toPublic, isFolder }));
      // Asks only if a folder is to become visible and the kind wants it. Hiding a folder,
      // changing a single resource or working in a MOOC course sends the request at once.
      if (!isFolder || !toPublic || !kind.confirmsFolders) return sendRequest();
      showAlertDialog('请确认：', folderNotice, [confirmButton('确认', sendRequest), cancelButton()]);
    }),
    setDownload: (node: ResourceNode, download: number) =>
      dispatchWithSpinner(HomeActions.setDownloadResource({ node, download })),
    setTask: ifNotEnded((node: ResourceNode) => kind.setTask(node, () => editQuestions(node))),
    editQuestions,
    copy: copyFrom('group'),
    move: (node: ResourceNode) => push('courseResourceMove', { item: node, title: `${node.name}-移动资源` }),
    report: (node: ResourceNode) => push('problem', { item: node, title: `${node.name}-问题反馈` }),
    showArchive(node: ResourceNode) {
      // For students this does nothing.
      if (role() !== STUDENT) push(kind.archiveRoute, { item: node, title: `${node.name}-任务完成详情` });
    },
    showStudy: (node: ResourceNode) => push('courseResourceStudy', { item: node, title: `${node.name}-资源学习时长` }),

    /** Sets the visibility of all resources of the course; `setAutoPublic` sets it for new ones. */
    setAllPublic: ifNotEnded((is_all_public: boolean) =>
      dispatchWithSpinner(HomeActions.groupResourceAllPublic({ group_id, is_all_public })),
    ),
    setAutoPublic: ifNotEnded((is_resource_auto_public: boolean) =>
      dispatchWithSpinner(HomeActions.groupResourceAutoPublic({ group_id, is_resource_auto_public })),
    ),

    async create(node: NewNode) {
      // Without a folder no request is sent and the promise resolves to undefined.
      // `createDiscussion` and `paste` likewise do nothing then.
      if (folder)
        return dispatchAsync(
          HomeActions.createGroupResource({ group_id, parent_id: folder, node, isMooc: kind.isMooc }),
        );
    },
    createDiscussion() {
      if (folder) push('courseCreateDiscuss', { isSubGroup: false, parent_id: folder, title: '创建讨论' });
    },
    paste() {
      if (folder) dispatchWithSpinner(HomeActions.clipboardPaste({ source: 'group', group_id, parent_id: folder }));
    },
  };
}
/**
 * Derived from the function, so the type follows when a handler is added or changed.
 */
export type ResourceHandlers = ReturnType<typeof courseHandlers>;
