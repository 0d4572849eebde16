/*
 * Lists the grouping schemas of a course and gives access to adding and renaming them. The query
 * polls for changes and drives the state of the list, while the rows themselves are read from the
 * store. Cards ask for a rename through a callback, so the whole list shares one modal, which
 * receives the schema along with its title.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useRef } from 'react';
import { useSelector } from 'react-redux';
import {
  BarButton,
  BottomBar,
  Header,
  HeaderText,
  PageContainer,
  PagedList,
  UpdateTitleModal,
  type UpdateTitleModalRef,
  useQuery,
} from '#/components';
import type { SubgroupSchema } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight } from '#/domain/roles';
import { isOwnSchema, SCHEMA_TITLE } from '#/domain/subgroups';
import { nameCheck } from '#/feedback/checks';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { loadSchemas } from '#/parts/subgroup/loadSchemas';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { readState } from '#/session/session';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { SchemaCard } from './SchemaCard';
import { mayRename, renameSchema } from './schemaActions';

/** No event reports new schemas and groups, which students wait for. */
const POLL_MS = 15_000;

/** The schemas that divide a course into groups. */
export default function CourseSubgroupPage({ route }: NativeStackScreenProps<Routes, 'courseGroup'>) {
  const { item: course } = route.params;
  // The filter runs outside the selector because it builds a new array each time. Inside,
  // useSelector would see a different result after every store update and render the page again.
  const schemas = useSelector(({ home }: RootState) => home.subgroupSchemaList).filter(isOwnSchema);
  const mayAdd = judgeRoleHasCourseOperationWeight(useSelector(userRoleSelector));
  // The pager's own data is not used here; the list takes its loading state from it.
  const pager = useQuery(loadSchemas, { group_id: course.id }, { pollMs: POLL_MS });
  const renaming = useRef<UpdateTitleModalRef<SubgroupSchema>>(null);

  const openRename = (data: SubgroupSchema) => {
    // Checked before the modal opens, so nobody types a title that could not be applied.
    if (!mayRename(data)) return;
    // The schema travels as data because the modal serves all cards and does not otherwise know
    // which one was pressed.
    renaming.current?.show({
      title: '修改分组方案标题',
      placeholder: '请输入分组方案标题',
      name: data.title,
      maxLength: 255,
      rules: nameCheck(SCHEMA_TITLE),
      data,
    });
  };
  const add = () => {
    // Reads the course at the moment of the press, so the page needs no subscription to it and
    // still tests the current state.
    if (!judgeGroupIsEnd(readState(({ home }) => home.course)))
      push('courseGroupAdd', { item: course, title: '添加小组方案' });
  };

  return (
    <PageContainer>
      <Header title="小组">
        <HeaderText text="小组公开资源" onPress={() => push('courseGroupShare', { title: '小组公开资源' })} />
      </Header>
      <PagedList
        pager={pager}
        data={schemas}
        keyExtractor={({ id }) => id}
        renderItem={({ item }) => <SchemaCard schema={item} onRename={openRename} />}
      />
      {mayAdd && (
        <BottomBar>
          <BarButton text="分组方案" iconName="add" onPress={add} />
        </BottomBar>
      )}
      <UpdateTitleModal ref={renaming} onChange={renameSchema} />
    </PageContainer>
  );
}
