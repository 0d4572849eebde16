/*
 * Shows one member's portrait in the current course and, if the route names no `user_id`, lets the
 * user switch to other members in a drawer. The rows come from the store, while the query that
 * loads them supplies the loading state and the retry. A choice in the drawer takes precedence
 * over the member derived from the route, and each choice remounts the portrait through its key.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { useSelector } from 'react-redux';
import {
  CommonWebView,
  DrawerModal,
  EmptyView,
  Header,
  IconButton,
  PageContainer,
  QueryView,
  useQuery,
} from '#/components';
import type { Member } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { localPageHandlers } from '#/flows/pageCalls';
import { localPath } from '#/net/localPath';
import { useCourseId } from '#/parts/course/useCourseId';
import { loadMembers } from '#/parts/member/loadMembers';
import { localPage } from '#/platform/localPage';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { readState } from '#/session/session';
import type { RootState } from '#/state';
import { getResourceRecommend } from '../recommend/getResourceRecommend';
import { PortraitMemberList } from './PortraitMemberList';
import { PortraitUserInfo } from './PortraitUserInfo';

/** The portrait of the user in the current course, or of any member, chosen in a drawer. */
export default function CoursePortraitDetailPage({ route }: NativeStackScreenProps<Routes, 'coursePortraitDetail'>) {
  const { user_id } = route.params;
  const group_id = useCourseId();
  const members = useSelector(({ home }: RootState) => home.courseMembers);
  const pager = useQuery(loadMembers, { group_id });
  const [isOpen, setOpen] = useState(false);
  // Choosing the same member again reloads the portrait.
  const [chosen, setChosen] = useState<{ member?: Member; reloadKey: number }>({ reloadKey: 0 });

  const initialId = user_id ?? readState(({ auth }) => auth.user.id);
  // A `user_id` from the route that is not among the members gives nobody, so the empty view
  // shows. Only without one does the first member stand in: with members A and B and a signed-in
  // user who is neither, A is shown.
  const first = members.find((one) => one.user_id === initialId) ?? (user_id === undefined ? members[0] : undefined);
  // The default applies until a choice is made, so the member appears by itself once the list has
  // loaded.
  const { member = first, reloadKey } = chosen;
  // Raising the counter changes the key even for the same member, for example from `0 1001` to `1
  // 1001`.
  const choose = (next: Member) => setChosen({ member: next, reloadKey: reloadKey + 1 });
  return (
    <PageContainer>
      <Header>
        {user_id === undefined && <IconButton icon="menu" label="成员列表" onPress={() => setOpen(!isOpen)} />}
      </Header>
      {member ? (
        <Portrait
          key={`${reloadKey} ${member.user_id}`}
          group_id={group_id}
          member={member}
          isOwn={user_id !== undefined}
        />
      ) : (
        // The members may still be loading.
        <QueryView {...pager}>
          <EmptyView title="暂无数据" />
        </QueryView>
      )}
      <DrawerModal open={isOpen} onOpenChange={setOpen} label="成员列表">
        <PortraitMemberList
          rows={members}
          pager={pager}
          onPress={(next, staysOpen) => {
            choose(next);
            // Stays open after a class was chosen, and closes after a tap on a member.
            setOpen(staysOpen);
          }}
        />
      </DrawerModal>
    </PageContainer>
  );
}

type PortraitProps = { group_id: string; member: Member; isOwn: boolean };

function Portrait({ group_id, member, isOwn }: PortraitProps) {
  const { user_id, role = STUDENT } = member;
  // While there is no data the list counts as empty, so `onRecommend` stays undefined and the link
  // is hidden.
  const { data: recommended = [] } = useQuery(getResourceRecommend, isOwn ? { group_id, role } : undefined);
  return (
    <>
      <PortraitUserInfo
        group_id={group_id}
        user={member}
        onRecommend={recommended.length ? () => push('courseResRecom') : undefined}
      />
      <CommonWebView
        address={localPage(localPath('memberPortrait', { group_id, user_id, role: String(role) }))}
        handlers={localPageHandlers}
      />
    </>
  );
}
