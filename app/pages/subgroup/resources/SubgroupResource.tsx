/*
 * Finds the root in the stored resource tree and lists what lies directly in it. Without a root,
 * the list gets undefined as its folder.
 */
import { useSelector } from 'react-redux';
import type { Subgroup } from '#/domain/records';
import { rootOf } from '#/domain/tree';
import type { RootState } from '#/state';
import { SubgroupResourceList } from './SubgroupResourceList';

/** The resources at the top level of a sub-group. */
export function SubgroupResource({ subgroup }: { subgroup: Subgroup }) {
  const root = useSelector(({ home }: RootState) => rootOf(home.subgroupResources)?.id);
  return <SubgroupResourceList subgroup={subgroup} folder={root} />;
}
