import { useState } from 'react';
import { colors, sizes } from '#/assets/theme';
import { AppIcon, BarButton, BottomBar, BUTTON_TYPE, PagedList, Row, useSubmit } from '#/components';
import { childrenOf, getAllSubFolders, NodeType, nodeOf, rootOf, type TreeNode } from '#/domain/tree';
import { toast_info } from '#/feedback/toast';

type FolderPickerProps = {
  tree: TreeNode[];
  /** what is to lie in the folder */
  item: TreeNode;
  /** What happens to it there. Only what is moved has to leave the folder in which it lies. */
  verb?: '移动' | '恢复' | '保存';
  onPick: (folder: string) => Promise<unknown>;
  /** for trees in which new folders can be made on the way */
  onCreate?: (parent: string) => Promise<unknown>;
};

/** Walks through the folders of a tree to the one where something is to go. Fills the page below its header. */
export function FolderPicker({ tree, item, verb = '移动', onPick, onCreate }: FolderPickerProps) {
  /** Kept as it was entered: if somebody deletes it meanwhile, nothing may land in another one. */
  const [entered, setEntered] = useState<TreeNode>();
  const picking = useSubmit();
  const creating = useSubmit();
  const root = rootOf(tree)?.id;
  const place = entered?.id ?? root;

  const goBack = () => setEntered(entered?.parent_id === root ? undefined : nodeOf(tree, entered?.parent_id));
  const pick = (folder: string) => {
    const isInside = folder === item.id || getAllSubFolders(tree, item.id).some(({ id }) => id === folder);
    if (isInside) return toast_info(`您不能把文件夹${verb}到它的子文件夹中`);
    if (verb === '移动' && folder === item.parent_id) return toast_info('移至目录与源目录相同');
    picking.submit(() => onPick(folder));
  };

  return (
    <>
      <PagedList
        // Each folder shows from its top.
        key={place}
        inCard
        data={childrenOf(tree, place).filter(({ type }) => type === NodeType.folder)}
        keyExtractor={({ id }) => id}
        renderItem={({ item: folder }) => (
          <Row
            picture={<AppIcon.folder size={sizes.BigMoreIcon} color={colors.MIDDLEBLACK} />}
            title={folder.name ?? ''}
            lines={2}
            onPress={() => setEntered(folder)}
          />
        )}
      />
      <BottomBar>
        {entered && <BarButton text="上一步" ghost type={BUTTON_TYPE.QUIET} onPress={goBack} />}
        <BarButton text={`${verb}到此`} busy={picking.busy} disabled={!place} onPress={() => place && pick(place)} />
        {onCreate && (
          <BarButton
            text="新建文件夹"
            ghost
            busy={creating.busy}
            disabled={!place}
            onPress={() => place && creating.submit(() => onCreate(place))}
          />
        )}
      </BottomBar>
    </>
  );
}
