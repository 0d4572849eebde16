import { useRef } from 'react';
import type { AnyDocument } from '#/domain/documents';
import { locksOn } from '#/flows/openDocument';
import { trees } from '#/flows/tree';
import { withReadingKey } from '#/parts/account/readingKey';
import { SetPasswordModal, type SetPasswordModalRef } from '#/parts/account/SetPasswordModal';
import { currentScreen } from '#/session/navigation';

/** The dialog for the user's reading password; `dialog` is the screen's to show. */
export function useReadingPassword() {
  const modal = useRef<SetPasswordModalRef>(null);
  const askFor = (title: string, onChange: () => void) =>
    void withReadingKey((digest) => modal.current?.show({ title, placeholder: '密码', digest, onChange }));
  return {
    modal,
    dialog: <SetPasswordModal ref={modal} />,
    askFor,
    /** Goes on with documents once the user has given the password, where one guards them. */
    async unlocked(nodes: AnyDocument[], go: () => void, isInside = false) {
      const screen = currentScreen();
      const locks = await locksOn(nodes, isInside);
      if (!locks || !screen.isOnTop()) return;
      if (!locks.length) return go();
      askFor('请输入阅读密码', () => {
        // The school is not told: the locks are back when the disk loads anew.
        trees.document.change(...locks.map(({ id }) => ({ id, is_locked: false })));
        go();
      });
    },
  };
}
