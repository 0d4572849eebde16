/*
 * Shows the documents that carry one tag and offers renaming and deleting when isOwnTag accepts
 * it. The list is derived from the documents in the store, while useDocuments supplies the loading
 * state for it. The route's tag is only a starting value: the store's tag with the same id wins,
 * so a new name reaches the header and the dialogs without navigating again.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useMemo, useRef } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { Header, IconButton, PageContainer, UpdateTitleModal, type UpdateTitleModalRef } from '#/components';
import { getDocumentResourceByTag, isOwnTag, liveDocuments } from '#/domain/documents';
import { ensure } from '#/feedback/checks';
import { confirmRemoval, showMenu } from '#/feedback/dialog';
import { dispatchWithSpinner } from '#/feedback/toast';
import type { Routes } from '#/session/routes';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { DocumentList } from './DocumentList';
import { useDocuments } from './useDocuments';

const MAX_TAG_LENGTH = 30;
/**
 * The condition holds for a name of exactly 30 characters and fails at 31. The dialog gets the
 * same limit as maxLength.
 */
const rules = (name: string) => ensure(name.length <= MAX_TAG_LENGTH, `标签名称不能超过${MAX_TAG_LENGTH}个字符`);

/** The documents of a tag. */
export default function DocumentTagDetailPage({ route }: NativeStackScreenProps<Routes, 'documentTagDetail'>) {
  const { item } = route.params;
  // After a deletion the store has no tag with this id while the screen may still be mounted, so
  // the route's copy keeps the header and list rendering.
  const tag = useSelector(({ home }: RootState) => home.documentTags.find(({ id }) => id === item.id)) ?? item;
  const live = useSelector(({ home }: RootState) => liveDocuments(home.documents));
  const nodes = useMemo(() => getDocumentResourceByTag(live, tag), [live, tag]);
  const pager = useDocuments();
  const renameModal = useRef<UpdateTitleModalRef>(null);

  const { id, name = '' } = tag;
  const rename = (next: string) => dispatchAsync(HomeActions.updateDocumentTag({ id, name: next }));
  const remove = () => dispatchWithSpinner(HomeActions.deleteDocumentTag({ id }));
  const showActions = () =>
    showMenu([
      {
        text: '编辑标签',
        run: () =>
          renameModal.current?.show({
            title: '编辑标签',
            name,
            placeholder: '请输入标签名',
            maxLength: MAX_TAG_LENGTH,
            rules,
          }),
      },
      {
        text: '删除标签',
        isDestructive: true,
        run: () => confirmRemoval('提示：', `是否确定删除标签-${name}`, remove, '确认'),
      },
    ]);

  return (
    <PageContainer>
      <Header title={name}>{isOwnTag(tag) && <IconButton icon="more" label="更多" onPress={showActions} />}</Header>
      <DocumentList view="tag" nodes={nodes} pager={pager} />
      <UpdateTitleModal ref={renameModal} onChange={rename} />
    </PageContainer>
  );
}
