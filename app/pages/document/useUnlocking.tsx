import { useRef } from 'react';
import type { AnyDocument } from '#/domain/documents';
import { withSpinner } from '#/feedback/toast';
import { findLocks } from '#/flows/openDocument';
import { trees } from '#/flows/tree';
import { withReadingKey } from '#/parts/account/readingKey';
import { SetPasswordModal, type SetPasswordModalRef } from '#/parts/account/SetPasswordModal';
import { currentScreen } from '#/session/navigation';

/** The dialog for the user's reading password. The screen has to render `dialog`. */
export function useUnlocking() {
  const modal = useRef<SetPasswordModalRef>(null);
  const askFor = (title: string, onChange: () => void) =>
    void withReadingKey((digest) => modal.current?.show({ title, placeholder: '密码', digest, onChange }));
  return {
    modal,
    dialog: <SetPasswordModal ref={modal} />,
    askFor,
    /** Calls back at once if the documents are not locked, or else once the user has entered the password. */
    async afterUnlock(nodes: AnyDocument[], callback: () => void, isInside = false) {
      const screen = currentScreen();
      const locks = await withSpinner(() => findLocks(nodes, isInside));
      if (!locks || !screen.isOnTop()) return;
      if (!locks.length) return callback();
      askFor('请输入阅读密码', () => {
        trees.document.change(...locks.map(({ id }) => ({ id, _isUnlocked: true })));
        callback();
      });
    },
  };
}
