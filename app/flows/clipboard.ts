import { HomeActions } from '#/actions';
import type { Destination } from '#/actions/clipboard';
import type { Clipboard, DocumentNode, ResourceNode } from '#/domain/records';
import { NodeType } from '#/domain/tree';
import { toast_fail, toast_success } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import type { Origin } from '#/net/api/course/resources';
import type { ApiResponse } from '#/net/response';
import { dispatch, readState } from '#/session/session';
import { call, takeEvery } from './flow';
import { trees } from './tree';

const EXISTS = 1;
/** These types refer to a stored file, which may have been deleted; all others contain their content. */
const fileTypes: Record<string, number> = { image: NodeType.file, other: NodeType.file, video: NodeType.video };

/** The copied node in the form that the server expects. */
function originOf({ source, id, groupId }: Clipboard): Origin {
  switch (source) {
    case 'document':
      return { origin_type: 1, note_resource_id: id };
    case 'group':
      return { origin_type: 2, origin_group_id: groupId, group_resource_id: id };
    case 'subgroup':
      return { origin_type: 3, origin_group_id: groupId, subgroup_resource_id: id };
  }
}

type Paste = (from: Origin, to: Destination) => Promise<ApiResponse<ResourceNode | DocumentNode | undefined>>;
const pasteInto: Record<Clipboard['source'], Paste> = {
  group: (from, { group_id, parent_id }) => HomeApi.copyResource({ from, to: { group_id, parent_id } }),
  subgroup: (from, { parent_id, group_id, subgroup_id, schema_id }) =>
    HomeApi.subgroupResourceCopy({
      from,
      to: { parent_id, group_id, subgroup_groups_id: subgroup_id, subgroup_schemas_id: schema_id },
    }),
  document: (from, { parent_id }) => HomeApi.copyDocument({ from, to: { parent_id } }),
};

/** For when the answer doesn't contain the new node. */
const reload: Record<Clipboard['source'], (to: Destination) => void> = {
  group: ({ group_id = '' }) => dispatch(HomeActions.getGroupResources({ group_id })),
  subgroup: ({ group_id = '', schema_id = '', subgroup_id = '' }) =>
    dispatch(HomeActions.getResourceInSubgroup({ group_id, schema_id, subgroup_id })),
  document: () => dispatch(HomeActions.getDocumentList()),
};

const currentClipboard = () => readState(({ home }) => home.clipboard);

/** Copies resources and documents from one place to another. */
export const clipboardFlows = () => [
  takeEvery(HomeActions.clipboardCopy, function* (copied) {
    const type = fileTypes[copied.type];
    if (type) {
      const answer = yield* call(HomeApi.queryResourceStatus, { type, quote_id: copied.quoteId });
      if (!answer?.success) return;
      if (answer.data?.disk_status !== EXISTS) return toast_fail('该文件已被删除，无法继续复制。');
    }
    dispatch(HomeActions.setClipboard(copied));
    toast_success('文档已复制');
  }),
  takeEvery(HomeActions.clipboardPaste, function* (to) {
    const copied = currentClipboard();
    if (!copied.source) return;
    const answer = yield* call(pasteInto[to.source], originOf(copied as Clipboard), to);
    // Without an answer the copy may still exist; after a refusal the target may have been deleted.
    if (!answer?.success) return reload[to.source](to);
    // Each target returns nodes of its own type.
    if (answer.data) trees[to.source].add(answer.data as ResourceNode & DocumentNode);
    else reload[to.source](to);
    toast_success('粘贴成功');
    // Something else may have been copied meanwhile.
    if (currentClipboard() === copied) dispatch(HomeActions.setClipboard({}));
  }),
];
