/*
 * Shows one folder of a sub-group on its own screen. The route brings the folder and the
 * sub-group, and the folder is matched with the resource tree in the store before its contents are
 * listed.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useSelector } from 'react-redux';
import { Header, PageContainer } from '#/components';
import { useFolder } from '#/parts/resource/useFolder';
import type { Routes } from '#/session/routes';
import type { RootState } from '#/state';
import { SubgroupResourceList } from './SubgroupResourceList';

/** The contents of a folder of a sub-group. Each subfolder opens a new screen. */
export default function CourseSubResourceFolderPage({ route }: NativeStackScreenProps<Routes, 'courseSubFolder'>) {
  const { item, subgroupInfo } = route.params;
  const tree = useSelector(({ home }: RootState) => home.subgroupResources);
  const { id, name } = useFolder(tree, item);
  // The title and the list both use what useFolder returns, not the route's item directly.
  return (
    <PageContainer>
      <Header title={name} />
      <SubgroupResourceList isFolder subgroup={subgroupInfo} folder={id} />
    </PageContainer>
  );
}
