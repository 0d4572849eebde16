/*
 * Carries out what a user does with a listed document: opening, unlocking and the commands of its
 * menu, with the dialogs they need. The list holds a ref and passes the node with each call, so
 * one mounted component serves all rows. `open` and `showMenu` both wait for `afterUnlock`; then
 * `show` picks between folder and file, or the chosen menu entry runs one of the `handlers`. The
 * user and the favourites are read from the store when they are needed, without a subscription.
 */
import { type Ref, useImperativeHandle, useRef, useState } from 'react';
import { HomeActions, SystemActions } from '#/actions';
import {
  type AnyDocument,
  type DocumentAction,
  documentViews,
  isExpiredFor,
  isFolder,
  shareExpiry,
  type ViewName,
} from '#/domain/documents';
import { nameCheck } from '#/feedback/checks';
import { confirm } from '#/feedback/dialog';
import { dispatchWithSpinner, toast_fail } from '#/feedback/toast';
import { openListed } from '#/flows/openDocument';
import { withReadingKey } from '#/parts/account/readingKey';
import { copyFrom, showNodeMenu } from '#/parts/resource/nodeActions';
import { RenameModal, type RenameModalRef } from '#/parts/resource/RenameModal';
import { schoolNow } from '#/platform/clock';
import { push } from '#/session/navigation';
import type { OpenableDocument } from '#/session/routes';
import { dispatchAsync, readState } from '#/session/session';
import { SharedModal } from './SharedModal';
import { useUnlocking } from './useUnlocking';

const checkName = nameCheck({ subject: '文档名称', max: 255, within: '中' });
/**
 * A function, so that each check uses the user who is signed in at that moment, not when the
 * module was loaded.
 */
const userId = () => readState(({ auth }) => auth.user.id);

/** The id of the favourite for a document. Until the favourites have loaded, the one in the record of a shared document. */
const collectionOf = ({ id, is_collected }: AnyDocument) =>
  (readState(({ home }) => home.documentCollects).find((collected) => collected.id === id) ?? is_collected)
    ?.collection_id;

export type DocumentActionsRef = Record<'open' | 'unlock' | 'showMenu', (node: AnyDocument) => void>;
type DocumentActionsProps = {
  view: ViewName;
  /** left out where folders don't open */
  onFolder?: (node: AnyDocument) => void;
  ref?: Ref<DocumentActionsRef>;
};

/** The actions for the documents of a list, with their dialogs. */
export function DocumentActions({ view, onFolder, ref }: DocumentActionsProps) {
  const { menu, closes, isInside } = documentViews[view];
  const renameModal = useRef<RenameModalRef<AnyDocument>>(null);
  const password = useUnlocking();
  const [shared, setShared] = useState<AnyDocument>();

  // With 'everybody' the expiry of the share alone decides; with 'others' it also matters who is
  // asking. In views with another value, no document counts as closed.
  const isClosed = (node: AnyDocument) =>
    closes === 'everybody'
      ? shareExpiry(node, schoolNow()).isOver
      : closes === 'others' && isExpiredFor(userId(), node, schoolNow());
  // Folders go to `onFolder` without a check of the expiry, which only stops the preview of files.
  const show = (node: AnyDocument) => {
    if (isFolder(node)) onFolder?.(node);
    else if (isClosed(node)) toast_fail('分享已过期，无法进行预览');
    else void openListed(node);
  };
  const afterUnlock = (node: OpenableDocument, callback: () => void) =>
    // The root of a share was opened by a link, not from its folder.
    void password.afterUnlock([node], callback, isInside && node.id !== node.root_node_id);
  // A folder that can't open here is dropped before `afterUnlock`, so nobody has to enter a
  // password for nothing.
  const open = (node: AnyDocument) => {
    if (!isFolder(node) || onFolder) afterUnlock(node, () => show(node));
  };
  const unlock = ({ id: node_id }: AnyDocument) =>
    password.askFor('取消阅读密码', () => dispatchWithSpinner(HomeActions.lockDocument({ node_id, is_locked: false })));
  // If there is a digest, a reading key exists and one request locks the document. Otherwise the
  // dialog asks for a key first, and `setDocumentKey` receives it together with the `node_id`.
  const lock = ({ id: node_id }: AnyDocument) =>
    void withReadingKey((digest) => {
      if (digest) return dispatchWithSpinner(HomeActions.lockDocument({ node_id, is_locked: true }));
      password.modal.current?.show({
        title: '阅读密码',
        placeholder: '密码',
        digest,
        showValid: true,
        onChange: (node_key) => dispatchAsync(SystemActions.setDocumentKey({ node_key, node_id })),
      });
    });

  // A favourite is deleted by its own `collection_id`, not by the document's id, so without one no
  // request is sent.
  const forget = (node: AnyDocument) => {
    const collection_id = collectionOf(node);
    if (collection_id) dispatchWithSpinner(HomeActions.deleteDocumentCollect({ collection_id }));
  };
  // The `Record` type demands a handler for each `DocumentAction`: a new action doesn't compile
  // until it has one here.
  const handlers: Record<DocumentAction, (node: AnyDocument) => void> = {
    rename: (node) => renameModal.current?.show(node),
    move: (item) => push('documentMove', { item, type: 'move' }),
    remove: ({ id: node_id, name }) =>
      confirm(
        '请确认',
        `是否确认将文件"${name}"移动到回收站？`,
        () => dispatchWithSpinner(HomeActions.deleteDocument({ node_id })),
        '确认',
      ),
    share: setShared,
    lock,
    copy: copyFrom('document'),
    report: (item) => push('problem', { item, title: `${item.name}-问题反馈` }),
    collect(node) {
      // Checked at the tap, since a share can expire while its menu is open.
      if (isExpiredFor(userId(), node, schoolNow())) return toast_fail('分享已过期，无法收藏');
      dispatchWithSpinner(HomeActions.documentCollect({ node_id: node.id, resource_node_id: node.id }));
    },
    // Ends in the same `forget` as the entry below, but asks first.
    uncollect: (node) => confirm('确定取消收藏?', '点击确定取消收藏，点击取消关闭弹窗。', () => forget(node)),
    forget,
    save(item) {
      // No user id is involved here, unlike in `collect`: once the share is over, nobody can save
      // it.
      if (shareExpiry(item, schoolNow()).isOver) return toast_fail('分享已过期，无法保存');
      push('documentMove', { item, type: 'save' });
    },
  };
  // There is no dependency list, so the handle is renewed with each render and its functions use
  // the current `view` and `onFolder`.
  useImperativeHandle(ref, () => ({
    open,
    unlock,
    // The menu is built inside the callback, so it reflects the favourites as they are after the
    // unlocking, not before it.
    showMenu: (node) => afterUnlock(node, () => showNodeMenu(node, menu(node, Boolean(collectionOf(node))), handlers)),
  }));

  return (
    <>
      <RenameModal
        ref={renameModal}
        rules={checkName}
        onRename={({ id: node_id }, name) => dispatchAsync(HomeActions.updateDocument({ node_id, name }))}
      />
      {password.dialog}
      {shared && <SharedModal node={shared} closesWithShare={view === 'shares'} onClose={() => setShared(undefined)} />}
    </>
  );
}
