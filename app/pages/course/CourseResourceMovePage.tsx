import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { Header, PageContainer } from '#/components';
import { NodeType, nodeOf } from '#/domain/tree';
import { FolderPicker } from '#/parts/resource/FolderPicker';
import type { Routes } from '#/session/routes';
import { ask } from '#/session/session';
import type { RootState } from '#/state';

/** Moves a resource of the open course into another folder. */
export default function CourseResourceMovePage({ route }: NativeStackScreenProps<Routes, 'courseResourceMove'>) {
  const tree = useSelector(({ home }: RootState) => home.courseResources);
  // Somebody else may have moved it since the page opened.
  const item = nodeOf(tree, route.params.item.id) ?? route.params.item;
  const { id, group_id, parent_id } = item;
  return (
    <PageContainer>
      <Header title="移动资源" />
      <FolderPicker
        tree={tree}
        item={item}
        onPick={(target) =>
          ask(HomeActions.moveGroupResources({ group_id, nodes: [id], target, from_parent_id: parent_id }))
        }
        onCreate={(parent) => {
          const node = { type: NodeType.folder, name: '新建文件夹' };
          return ask(HomeActions.createGroupResource({ group_id, parent_id: parent, node }));
        }}
      />
    </PageContainer>
  );
}
