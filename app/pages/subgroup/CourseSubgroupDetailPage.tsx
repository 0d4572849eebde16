/*
 * Shows one sub-group under three tabs and lets permitted users rename it. The route supplies the
 * sub-group as it was when the page opened, and the store supplies its current name, so a reload
 * or a rename reaches the header and the tabs. The selected tab starts undefined, is filled from
 * storage after mounting, and is written back on each switch. While the page is mounted it also
 * registers the sub-group as the current one in the store.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect, useRef, useState } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import {
  CustomTabs,
  Header,
  HeaderText,
  IconButton,
  PageContainer,
  UpdateTitleModal,
  type UpdateTitleModalRef,
  useQuery,
} from '#/components';
import { judgeRoleHasCourseOperationWeight } from '#/domain/roles';
import { getSubgroupRealName, LOCKED } from '#/domain/subgroups';
import {
  course_subgroup_member_point,
  course_subgroup_resource_point,
  course_subgroup_task_point,
} from '#/domain/trackingPoints';
import { nameCheck } from '#/feedback/checks';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { toast_info } from '#/feedback/toast';
import { toBuriedPoint } from '#/net/analytics';
import { storage } from '#/platform/storage';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatch, dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { SubgroupResource } from './resources/SubgroupResource';
import { SubgroupMember } from './SubgroupMember';
import { SubgroupTask } from './SubgroupTask';

/**
 * The order matters: the index links a title to its tracking point, to the child of CustomTabs at
 * the same position, to MEMBERS and to the number kept in storage.
 */
const TABS = [
  { title: '资源', point: course_subgroup_resource_point },
  { title: '任务', point: course_subgroup_task_point },
  { title: '成员', point: course_subgroup_member_point },
];
const MEMBERS = 2;

/** The storage key of the last selected tab, which all sub-groups share. */
const LAST_TAB_KEY = 'subgroup_select_scroll_index';
const readLastTab = async () => {
  // A stored "2" gives 2. Text such as "abc" gives NaN and "7" has no entry in TABS, so both fall
  // back to the first tab, 0.
  const stored = Number(await storage.get(LAST_TAB_KEY));
  return TABS[stored] ? stored : 0;
};

/** The resources, tasks and members of a sub-group. */
export default function CourseSubgroupDetailPage({ route }: NativeStackScreenProps<Routes, 'courseGroupDetail'>) {
  const { id, subgroup_schemas_id: schema_id, creator_id } = route.params.item;
  // Undefined until the list of this schema is in the store and contains the group; the name from
  // the route is used until then.
  const listed = useSelector(({ home }: RootState) =>
    home.subgroupList.find((list) => list.id === schema_id)?.data.find((group) => group.id === id),
  );
  const { group_name = '' } = listed ?? route.params.item;
  // This is a new object on each render, so it must not serve as an effect dependency. The effect
  // below uses the route's item, or it would clear and set the current sub-group on every render.
  const subgroup = { ...route.params.item, group_name };
  const [tab, setTab] = useState<number>();
  const course = useSelector(({ home }: RootState) => home.course);
  const schema = useSelector(({ home }: RootState) => home.subgroupSchemaList.find((one) => one.id === schema_id));
  // Reloads the name, which others may have changed.
  useQuery((fields) => dispatchAsync(HomeActions.querySubGroupList(fields)), { schema_id });
  const userId = useSelector(({ auth }: RootState) => auth.user.id);
  const mayRename = judgeRoleHasCourseOperationWeight(useSelector(userRoleSelector)) || creator_id === userId;
  const renaming = useRef<UpdateTitleModalRef>(null);

  // Events of a sub-group are only handled while it is the current one.
  useEffect(() => {
    dispatch(HomeActions.setCurrentSubGroup(route.params.item));
    // The empty object replaces the sub-group on leaving, so it does not remain the current one
    // after the page has gone.
    return () => dispatch(HomeActions.setCurrentSubGroup({}));
  }, [route.params.item]);
  useEffect(() => {
    // The updater keeps a tab that has already been set and takes the stored one just when there
    // is none.
    void readLastTab().then((last) => setTab((chosen) => chosen ?? last));
  }, []);

  const choose = (next: number) => {
    // Selecting the open tab again neither writes to storage nor sends a tracking point. The
    // restored tab is set directly, without this method, so it is not tracked either.
    if (next === tab) return;
    setTab(next);
    void storage.set({ [LAST_TAB_KEY]: String(next) });
    toBuriedPoint(TABS[next]?.point(course.id ?? '', id), { group: course, subgroup });
  };
  const openRename = () => {
    if (judgeGroupIsEnd(course)) return;
    // The lock is read from the schema in the store. While that schema is not there, this test
    // does not stop the renaming.
    if (schema?.lock === LOCKED) return toast_info('分组方案已锁定，无法修改小组标题!');
    renaming.current?.show({
      title: '修改分组标题',
      placeholder: '请输入分组标题',
      name: getSubgroupRealName(group_name),
      maxLength: 255,
      rules: nameCheck({ subject: '分组标题', max: 255 }),
    });
  };
  const rename = (new_name: string) => dispatchAsync(HomeActions.updateSubgroup({ subgroup, new_name }));

  return (
    <PageContainer>
      <Header title={group_name}>
        {tab === MEMBERS ? (
          <HeaderText
            text="小组画像"
            onPress={() => push('courseSubGroupPortrait', { item: subgroup, title: `${group_name}画像` })}
          />
        ) : (
          mayRename && <IconButton icon="disk_edit" label="修改分组标题" onPress={openRename} />
        )}
      </Header>
      {/* Waits for the stored tab: another one would send requests for nothing. */}
      {tab !== undefined && (
        <CustomTabs source={TABS.map(({ title }) => title)} selected={tab} onSelect={choose}>
          <SubgroupResource subgroup={subgroup} />
          <SubgroupTask subgroup={subgroup} />
          <SubgroupMember subgroup={subgroup} />
        </CustomTabs>
      )}
      <UpdateTitleModal ref={renaming} onChange={rename} />
    </PageContainer>
  );
}
