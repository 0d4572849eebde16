/*
 * Answers the actions on the resources of a course by asking the server and then bringing the
 * stored tree and the screens up to date. Each flow pairs a request with an onSuccess step, so a
 * refused or unanswered request leaves the tree as it was. Creating, renaming and setting
 * visibility or download edit the tree directly, whereas moving loads it again, as does deleting a
 * folder. A request that returns nothing has already told the user why and sends nothing. The last
 * three flows only fetch and hand their answer to the caller.
 */
import { HomeActions } from '#/actions';
import { hasPreview } from '#/domain/files';
import { isEmpty } from '#/domain/json';
import type { FileAddress, ResourceNode } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { isPublished, taskTexts } from '#/domain/tasks';
import { canBePublic, getAllSubResources, NodeType, rootOf } from '#/domain/tree';
import { NO, YES } from '#/domain/yesNo';
import { cancelButton, confirmButton, showAlertDialog } from '#/feedback/dialog';
import { toastOutdated } from '#/feedback/resources';
import { toast_fail, toast_info, toast_success } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { withQuery } from '#/net/request';
import type { ApiResponse } from '#/net/response';
import { settings } from '#/platform/settings';
import { push } from '#/session/navigation';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import { queryResourceInfo } from '../files';
import { loads, takeEvery } from '../flow';
import { makeNode, sortResources, trees } from '../tree';
import { currentCourse } from './currentCourse';

/**
 * The flows below read and change the stored nodes through this one object.
 */
const tree = trees.group;

/** Adds the texts that lists show for a node and its task. */
const withListTexts = (node: ResourceNode): ResourceNode => ({
  ...node,
  _formatKey: readState(userRoleSelector) === STUDENT ? 'student' : 'teacher',
  ...(node.task_id && taskTexts(node)),
});

/** Students can only take part in a discussion once it is published as a task. */
function offerTask(item: ResourceNode, isMooc: boolean, alsoPublic: string) {
  // Both screens get the new node as their item; only the kind of course decides which one opens.
  const setting = isMooc ? 'courseMoocCommonTaskSetting' : 'courseCommonTaskSetting';
  showAlertDialog('提示：', `讨论创建成功${alsoPublic}。\n需要发布讨论任务，学生才能参与讨论，是否立即去发布任务？`, [
    confirmButton('去发布任务', () => push(setting, { item })),
    cancelButton(),
  ]);
}

/** The address at which the preview service shows a stored file. */
const officePreview = ({ url }: FileAddress) =>
  withQuery(settings.officePreview(), { i: settings.officeAccount, ssl: 1, furl: url });

/**
 * The server keeps other people's files in a deleted folder, so the tree is reloaded after that. Callers wait for the
 * reload, too.
 */
async function deleteNode({ node_id, group_id, isFolder }: { node_id: string; group_id: string; isFolder?: boolean }) {
  const answer = await HomeApi.delResource({ node_id, group_id });
  if (!answer?.success) return answer;
  // A single file needs no reload, so listed stays undefined and the node is removed below. After
  // a successful reload nothing may be removed here, because the folder can still be there with
  // other people's files.
  const listed = isFolder ? await dispatchAsync(HomeActions.getGroupResources({ group_id })) : undefined;
  // If the reload has failed, the node was deleted all the same.
  if (!listed?.success) tree.remove(node_id);
  // Hands back the answer to the deletion, so a failed reload does not make the deletion look
  // failed.
  return answer;
}

/**
 * Does not wait for the tree, unlike deleteNode, so the steps after it run while the old one is
 * still shown.
 */
const reload = ({ group_id }: { group_id: string }) => dispatch(HomeActions.getGroupResources({ group_id }));

/** The resources of the current course. */
export const resourceFlows = () => [
  loads(HomeActions.getGroupResources, {
    courseScoped: true,
    refetchIfChanged: ({ home }) => home.courseResources,
    request: ({ group_id }) => HomeApi.queryCourseResources({ group_id }),
    onSuccess: (nodes) => {
      // The texts depend on the user's role at this moment, so the role has to be known before the
      // tree arrives.
      const loaded = sortResources(nodes.map(withListTexts));
      // A list without a root can't be shown as a tree. It is ignored, and the previous tree
      // stays.
      if (rootOf(loaded)) tree.load(loaded);
    },
  }),

  takeEvery(HomeActions.createGroupResource, {
    request: ({ group_id, parent_id, node }) => {
      const { type, description, open_anonymous_mode } = node;
      // For other types this is false, and spreading false adds nothing, so their requests go out
      // without these two fields.
      const discussion = type === NodeType.discussion && { description, open_anonymous_mode };
      return makeNode(tree, {
        parent_id,
        node,
        list: () => HomeApi.queryCourseResources({ group_id }),
        // The content is split off because the server takes it as resource; the other fields keep
        // their names.
        make: ({ content, ...named }) =>
          HomeApi.addResource({ group_id, parent_id, ...named, ...discussion, resource: content }),
      });
    },
    onSuccess: (made, { group_id, node: { type }, isMooc = false }, screen) => {
      // The server may report success without the node. There is nothing to add then, so the new
      // node has to come with a fresh tree.
      if (!made) reload({ group_id });
      // Can be undefined. In that case the message has no suffix, and a discussion gets a toast in
      // place of the dialog.
      const course = currentCourse(group_id);
      const alsoPublic = course?.is_resource_auto_public ? '，已设置学生可见' : '';
      const isDiscussion = type === NodeType.discussion;
      // Close the form first, so that it can't be submitted again.
      if (isDiscussion) screen.close();
      // The dialog leads to the task settings, which need the course to be open.
      if (made && isDiscussion && course) offerTask(made, isMooc, alsoPublic);
      else toast_success(`资源创建成功${type === NodeType.questions ? '' : alsoPublic}`);
      if (made) tree.add(made);
    },
  }),

  takeEvery(HomeActions.updateResourceNodeInfo, {
    request: ({ node, name, tag }) => HomeApi.updateResource({ node_id: node.id, group_id: node.group_id, name, tag }),
    onSuccess: (changed, { node, name, tag }) => {
      toast_success('修改成功');
      // Touches only the fields that were given, and prefers the server's version of them. Tests
      // against undefined let an empty text count as a value: tag '' clears the tag, while a
      // missing tag leaves it alone.
      tree.change({
        id: node.id,
        ...(name !== undefined && { name: changed?.name ?? name }),
        ...(tag !== undefined && { tag: changed?.tag ?? tag }),
      });
    },
  }),

  takeEvery(HomeActions.deleteGroupResource, {
    request: (node) => {
      // Looks through the stored tree, not the server's, and one published task anywhere below the
      // node is enough to refuse.
      if (!getAllSubResources(tree.nodes(), node.node_id).some(isPublished)) return deleteNode(node);
      toast_fail('文件夹中存在已发布的资源，需要撤销所有已发布的任务才能删除');
    },
    onSuccess: (_, { node_id }) => {
      // By now deleteNode has updated the tree. Anything still found below the node came back with
      // the reload, which means that the server has kept it.
      if (getAllSubResources(tree.nodes(), node_id).length) toast_info('有文件无操作权限，未能完全删除');
      else toast_success('删除成功');
    },
  }),

  takeEvery(HomeActions.moveGroupResources, {
    request: ({ group_id, nodes, target, from_parent_id }) =>
      HomeApi.moveResource({ group_id, node_ids: nodes, parent_id: target, from_parent_id }),
    // The move is not applied to the stored nodes; they show it once the reload has arrived.
    onSuccess: (_, { group_id }, screen) => {
      reload({ group_id });
      toast_info('移动成功');
      screen.close();
    },
  }),

  takeEvery(HomeActions.setPublicResources, {
    request: ({ nodes, group_id, toPublic, isFolder }) => {
      const changed = nodes.filter(canBePublic);
      // Returning undefined after the toast keeps the request from being sent.
      if (isFolder && !changed.length) return void toast_fail('所选资源均不支持学生可见功能');
      // The server takes the ids as one text, such as math-board,math-film.
      const activity_node_ids = changed.map(({ id }) => id).join(',');
      return HomeApi.publicResources({ activity_node_ids, group_id, pub: toPublic ? YES : NO });
    },
    onSuccess: (found, { nodes, toPublic, isFolder }) => {
      // An empty answer means that the server has changed none of the nodes, so the tree keeps its
      // values too.
      if (isEmpty(found)) return toastOutdated();
      toast_success(isFolder && toPublic ? '文件夹设置学生可见成功' : '设置成功');
      // Receives the nodes as they were dispatched, so the filter of the request has to be
      // repeated. Otherwise nodes that were never sent would be shown as visible.
      tree.change(...nodes.filter(canBePublic).map(({ id }) => ({ id, public: toPublic ? YES : NO })));
    },
  }),

  takeEvery(HomeActions.setDownloadResource, {
    request: ({ node, download }) =>
      HomeApi.updateResourceAttribute({ node_id: node.id, group_id: node.group_id, download }),
    onSuccess: (changed, { node, download }) => {
      toast_success(download === NO ? '禁止学生下载设置成功' : '允许学生下载设置成功');
      // Falls back on the requested value when the answer does not contain one.
      tree.change({ id: node.id, download: changed?.download ?? download });
    },
  }),

  takeEvery(HomeActions.getGroupNode, {
    request: ({ node_id }) => HomeApi.classResourceInfo({ node_id }),
  }),
  takeEvery(HomeActions.getSubGroupNode, {
    request: ({ node_id }) => HomeApi.subgroupResourceInfo({ node_id }),
  }),

  takeEvery(HomeActions.getOfficeNodeUrl, {
    request: async ({ item, is_sub }): Promise<ApiResponse<string | ResourceNode>> => {
      const { name = '', mimetype, quote_id = '', node_id } = item;
      // Without a preview the answer is the node itself, so callers have to tell a text from a
      // node.
      if (!hasPreview(name, mimetype))
        return is_sub ? HomeApi.subgroupResourceInfo({ node_id }) : HomeApi.classResourceInfo({ node_id });
      // The preview service needs the address of the stored file, which has to be looked up first.
      // A failed lookup is returned as it is.
      const file = await queryResourceInfo({ quote_id });
      return file?.success ? { success: true, data: officePreview(file.data) } : file;
    },
  }),
];
