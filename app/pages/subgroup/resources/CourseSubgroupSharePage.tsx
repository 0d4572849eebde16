/*
 * Lists the resources that the server reports as shared in the current course, and lets users open
 * them or, with the right role, stop sharing them. The server's list is never edited: resources
 * that were hidden here are kept in local state and filtered out when the list is drawn.
 */
import { useState } from 'react';
import { useSelector } from 'react-redux';
import { Header, PageContainer, PagedList, useQuery } from '#/components';
import type { SharedResource } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight, STUDENT, VISITOR } from '#/domain/roles';
import { withSpinner } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { useCourseId } from '#/parts/course/useCourseId';
import { openNode } from '#/parts/resource/openNode';
import { readState } from '#/session/session';
import { userRoleSelector } from '#/state/selectors';
import { askToHide } from './askToHide';
import { SharedResourceCard } from './SharedResourceCard';

const emptyText = '暂无公开资源\n\n教师或助教可将小组内的资源公开分享给其他小组查看，在资源菜单中进行公开操作';

/**
 * Depends on the groups in the store: if the schema or the group isn't there, the result is false,
 * and a student opens the resource as a visitor.
 */
const isOwn = ({ subgroup_schemas_id, subgroup_groups_id }: SharedResource) =>
  readState(({ home }) => home.subgroupList)
    .find(({ id }) => id === subgroup_schemas_id)
    ?.data.find(({ id }) => id === subgroup_groups_id)?.user_exists === true;

/** The resources that the sub-groups of the current course share with each other. */
export default function CourseSubgroupSharePage() {
  const group_id = useCourseId();
  const role = useSelector(userRoleSelector);
  const { data: shared = [], ...pager } = useQuery(HomeApi.querySubgroupSharedResource, { group_id });
  /** Left out at once, and missing from the next response. */
  const [hidden, setHidden] = useState<SharedResource[]>([]);

  const open = (node: SharedResource) => {
    // A shared record names its group subgroup_groups_id, while openNode gets it as subgroup_id.
    const resource = { ...node, subgroup_id: node.subgroup_groups_id, from_share: true };
    // Students open resources of other sub-groups as visitors.
    const loginRole = role === STUDENT && !isOwn(node) ? VISITOR : role;
    void openNode(resource, { role: loginRole, isSub: true, refresh: pager.refresh });
  };
  const hide = (node: SharedResource) =>
    askToHide(async () => {
      const place = { node_id: node.id, group_id };
      const answer = await withSpinner(() => HomeApi.shareSubgroupResource({ ...place, is_shared: false }));
      // Runs only after the server has accepted, so a failed request leaves the row in place. The
      // filter compares objects, not ids: once a reload brings new objects, the old entries match
      // nothing, and a resource that is shared again can show up.
      if (answer?.success) setHidden((previous) => [...previous, node]);
    });

  return (
    <PageContainer>
      <Header title="小组公开资源" />
      <PagedList
        data={shared.filter((node) => !hidden.includes(node))}
        keyExtractor={({ id }) => id}
        pager={pager}
        placeholder={emptyText}
        renderItem={({ item }) => (
          <SharedResourceCard
            node={item}
            onOpen={() => open(item)}
            onHide={judgeRoleHasCourseOperationWeight(role) ? () => hide(item) : undefined}
          />
        )}
      />
    </PageContainer>
  );
}
