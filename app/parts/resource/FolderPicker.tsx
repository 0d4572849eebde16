import { useState } from 'react';
import { colors, sizes } from '#/assets/theme';
import { AppIcon, BarButton, BottomBar, BUTTON_TYPE, PagedList, Row, useSubmit } from '#/components';
import { childrenOf, getAllSubFolders, NodeType, nodeOf, rootOf, type TreeNode } from '#/domain/tree';
import { toast_info } from '#/feedback/toast';

type FolderPickerProps = {
  tree: TreeNode[];
  /** the node to put into the folder */
  item: TreeNode;
  /** What happens to the node. Only a moved one can't stay in its folder. */
  verb?: '移动' | '恢复' | '保存';
  onPick: (folder: string) => Promise<unknown>;
  /** for trees in which the user can create folders here */
  onCreate?: (parent: string) => Promise<unknown>;
};

/** Lets the user browse a tree for a target folder. Fills the page below its header. */
export function FolderPicker({ tree, item, verb = '移动', onPick, onCreate }: FolderPickerProps) {
  /** The folder that the user has opened. If somebody deletes it meanwhile, no other one takes its place. */
  const [openedFolder, setOpenedFolder] = useState<TreeNode>();
  const picking = useSubmit();
  const creating = useSubmit();
  const root = rootOf(tree)?.id;
  const folderId = openedFolder?.id ?? root;

  const goBack = () =>
    setOpenedFolder(openedFolder?.parent_id === root ? undefined : nodeOf(tree, openedFolder?.parent_id));
  const pick = (folder: string) => {
    const isInside = folder === item.id || getAllSubFolders(tree, item.id).some(({ id }) => id === folder);
    if (isInside) return toast_info(`您不能把文件夹${verb}到它的子文件夹中`);
    if (verb === '移动' && folder === item.parent_id) return toast_info('移至目录与源目录相同');
    picking.submit(() => onPick(folder));
  };

  return (
    <>
      <PagedList
        filterKey={folderId}
        inCard
        data={childrenOf(tree, folderId).filter(({ type }) => type === NodeType.folder)}
        keyExtractor={({ id }) => id}
        renderItem={({ item: folder }) => (
          <Row
            picture={<AppIcon.folder size={sizes.BigMoreIcon} color={colors.MIDDLEBLACK} />}
            title={folder.name ?? ''}
            lines={2}
            onPress={() => setOpenedFolder(folder)}
          />
        )}
      />
      <BottomBar>
        {openedFolder && <BarButton text="上一步" ghost type={BUTTON_TYPE.SECONDARY} onPress={goBack} />}
        <BarButton
          text={`${verb}到此`}
          busy={picking.busy}
          disabled={!folderId}
          onPress={() => folderId && pick(folderId)}
        />
        {onCreate && (
          <BarButton
            text="新建文件夹"
            ghost
            busy={creating.busy}
            disabled={!folderId}
            onPress={() => folderId && creating.submit(() => onCreate(folderId))}
          />
        )}
      </BottomBar>
    </>
  );
}
