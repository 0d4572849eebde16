import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { Header, PageContainer, useRefresh } from '#/components';
import { loadResources, placeIn } from '#/parts/subgroup/place';
import { SubgroupResourceList } from '#/parts/subgroup/SubgroupResourceList';
import type { Routes } from '#/session/routes';

/** What lies in one folder of a sub-group. Folders inside it open screens of their own. */
export default function CourseSubResourceFolderPage({ route }: NativeStackScreenProps<Routes, 'courseSubFolder'>) {
  const { item, subgroupInfo } = route.params;
  const pager = useRefresh(() => loadResources(placeIn(subgroupInfo)));
  return (
    <PageContainer>
      <Header title={item.name} />
      <SubgroupResourceList isFolder subgroup={subgroupInfo} folder={item.id} pager={pager} />
    </PageContainer>
  );
}
