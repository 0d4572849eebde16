/*
 * Lists a sub-group's resources from the root of the tree in the store. While there is no root,
 * the list gets an undefined folder.
 */
import { useSelector } from 'react-redux';
import type { Subgroup } from '#/domain/records';
import { rootOf } from '#/domain/tree';
import type { RootState } from '#/state';
import { SubgroupResourceList } from './SubgroupResourceList';

/** What a sub-group works with. */
export function SubgroupResource({ subgroup }: { subgroup: Subgroup }) {
  const root = useSelector(({ home }: RootState) => rootOf(home.subgroupResources)?.id);
  return <SubgroupResourceList subgroup={subgroup} folder={root} />;
}
