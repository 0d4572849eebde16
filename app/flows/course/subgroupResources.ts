/*
 * Connects actions on the open sub-group's resources and tasks with the server and the local tree.
 * The loading flows share a stale check, so an answer for a sub-group that is no longer open can
 * be recognised. Creating, renaming, sharing and deleting patch the tree from the answer, while
 * moving reloads the list. Tasks go to the store instead of the tree.
 */
import { HomeActions } from '#/actions';
import { STUDENT } from '#/domain/roles';
import { type SubgroupRef, subgroupIds } from '#/domain/subgroups';
import { appendDataToTask } from '#/domain/tasks';
import { NodeType } from '#/domain/tree';
import { toast_info, toast_success } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { dispatch, readState } from '#/session/session';
import { createCourseStaleCheck, loads, takeEvery } from '../flow';
import { makeNode, sortResources, trees } from '../tree';

const tree = trees.subgroup;

/** Answers are stale once the user has left the course, or opened another sub-group. */
const createStaleCheck = ({ group_id, subgroup_id }: { group_id: string; subgroup_id: string }) => {
  const hasLeftCourse = createCourseStaleCheck({ group_id });
  return () => {
    // The id is read anew at each check, not when the check is made. With no sub-group open it is
    // undefined, and then only leaving the course makes an answer stale.
    const open = readState(({ home }) => home.currentSubGroup.id);
    return hasLeftCourse() || (open !== undefined && open !== subgroup_id);
  };
};

const reload = ({ group_id, schema_id, subgroup_id }: SubgroupRef) =>
  dispatch(HomeActions.getResourceInSubgroup({ group_id, schema_id, subgroup_id }));

/** The resources and tasks of the open sub-group. */
export const subgroupResourceFlows = () => [
  loads(HomeActions.getResourceInSubgroup, {
    createStaleCheck: createStaleCheck,
    refetchIfChanged: ({ home }) => home.subgroupResources,
    request: (place) => HomeApi.querySubgroupNodes(subgroupIds(place)),
    onSuccess: (nodes) => tree.load(sortResources(nodes)),
  }),

  takeEvery(HomeActions.createSubResourceInSubgroup, {
    request: ({ parent_id, node, ...place }) => {
      const { type, end_time, start_time, description, open_anonymous_mode } = node;
      // For other node types this is false, and spreading false adds nothing, so only discussions
      // send times, a description and the anonymous setting.
      const discussion = type === NodeType.discussion && { end_time, start_time, description, open_anonymous_mode };
      const fields = { ...subgroupIds(place), parent_id, ...discussion };
      return makeNode(tree, {
        parent_id,
        node,
        list: () => HomeApi.querySubgroupNodes(subgroupIds(place)),
        // The server's name for content is resource, so content is taken out before the remaining
        // fields are spread.
        make: ({ content, ...named }) => HomeApi.addSubgroupResource({ ...fields, ...named, resource: content }),
      });
    },
    onSuccess: (made, { node, ...place }, screen) => {
      toast_success('创建成功');
      if (node.type === NodeType.discussion) screen.close();
      // Without a created node in the answer there is nothing to add, so the whole list is
      // requested again.
      if (made) tree.add(made);
      else reload(place);
    },
  }),

  takeEvery(HomeActions.putSubResourceInSubgroup, {
    request: ({ group_id, node_id, name }) => HomeApi.updateSubgroupResource({ group_id, node_id, name }),
    onSuccess: (node, { node_id, name }) => {
      toast_success('修改成功');
      // The order of the spread matters: the sent name is a fallback that the answer's fields
      // override, and the id comes last so that it is certain to be the changed node's.
      tree.change({ name, ...node, id: node_id });
    },
  }),
  takeEvery(HomeActions.shareSubResourceInSubgroup, {
    request: ({ group_id, node_id, is_shared }) => HomeApi.shareSubgroupResource({ group_id, node_id, is_shared }),
    onSuccess: (node, { node_id, is_shared }) => {
      toast_success('设置成功');
      // As with renaming, the answer's value for is_shared wins over the requested one.
      tree.change({ is_shared, ...node, id: node_id });
    },
  }),
  takeEvery(HomeActions.delSubResourceInSubgroup, {
    request: ({ node_id, ...place }) => HomeApi.delSubgroupResource({ ...subgroupIds(place), node_id }),
    onSuccess: (_, { node_id }) => {
      toast_success('删除成功');
      tree.remove(node_id);
    },
  }),

  takeEvery(HomeActions.moveSubResourceInSubgroup, {
    request: ({ node_ids, parent_id, from_parent_id, ...place }) =>
      HomeApi.moveSubgroupResource({ ...subgroupIds(place), node_ids, parent_id, from_parent_id }),
    onSuccess: (_, place, screen) => {
      // A move can touch several nodes and two parents, so the list is fetched again instead of
      // being patched.
      reload(place);
      toast_info('移动成功');
      screen.close();
    },
  }),

  loads(HomeActions.getSubgroupTasks, {
    createStaleCheck: createStaleCheck,
    refetchIfChanged: ({ home }) => home.subgroupTasks,
    request: ({ group_id, subgroup_id, loginRole }) =>
      HomeApi.querySubgroupTaskNotices({ group_id, subgroup_id, role: loginRole }),
    onSuccess: (tasks, { loginRole }) => {
      // Each role other than STUDENT gets the teacher's view.
      const view = loginRole === STUDENT ? 'student' : 'teacher';
      dispatch(HomeActions.setSubgroupTasks(tasks.map((task) => appendDataToTask(task, view))));
    },
  }),
];
