/*
 * Defines the actions for the resource tree of a course. Some requests take whole `ResourceNode`
 * objects and others only ids, so check the payload before passing a node on. `setGroupResources`
 * changes the list by its `method`, and `getOfficeNodeUrl` may resolve with a string or a node,
 * which callers must tell apart.
 */
import type { Courseware, NewNode, ResourceNode } from '#/domain/records';
import { action, type ListChange } from '../action';

/** Resources of a course. */
export const resourceActions = {
  getGroupResources: action<{ group_id: string }, ResourceNode[]>('GROUP_GET_GROUP_RESOURCES'),
  setGroupResources: action<ListChange<ResourceNode>>('GROUP_SET_GROUP_RESOURCES'),
  setPublicResources: action<{
    group_id: string;
    nodes: ResourceNode[];
    /**
     * One action serves both directions: `true` makes the nodes public, `false` takes that back.
     */
    toPublic: boolean;
    /** the user chose a folder */
    isFolder?: boolean;
  }>('GROUP_SET_GROUP_PUBLIC_RESOURCES'),
  setDownloadResource: action<{ node: ResourceNode; download: number }>('GROUP_SET_GROUP_DOWNLOAD_RESOURCE'),
  createGroupResource: action<{
    group_id: string;
    /**
     * The folder that receives the new node; it is required, so the caller has to choose a place.
     */
    parent_id: string;
    node: NewNode;
    isMooc?: boolean;
  }>('GROUP_CREATE_GROUP_RESOURCES'),
  moveGroupResources: action<{ group_id: string; nodes: string[]; target: string; from_parent_id: string }>(
    'GROUP_MOVE_GROUP_RESOURCES',
  ),
  updateResourceNodeInfo: action<{ node: ResourceNode; name?: string; tag?: string }>(
    'GROUP_UPDATE_RESOURCE_NODE_INFO',
  ),
  deleteGroupResource: action<{
    group_id: string;
    node_id: string;
    /** the user chose a folder */
    isFolder?: boolean;
  }>('GROUP_DELETE_GROUP_RESOURCE'),
  getGroupNode: action<{ node_id: string }, ResourceNode>('GROUP_GET_GROUP_NODE'),
  getSubGroupNode: action<{ node_id: string }, ResourceNode>('GROUP_GET_SUB_GROUP_NODE'),
  getOfficeNodeUrl: action<{ item: Courseware; is_sub?: boolean; is_class?: boolean }, string | ResourceNode>(
    'GROUP_GET_GROUP_OFFICE_NODE_URL',
  ),
};
