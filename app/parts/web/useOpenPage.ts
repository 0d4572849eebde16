/*
 * Enters this page in `session.webview` on mounting, if `isTold`, and withdraws it on unmounting.
 */
import { type RefObject, useEffect, useState } from 'react';
import { type CommonWebViewRef, useLatestCallback, useOnStale } from '#/components';
import { session } from '#/session/session';

/** The page on top is the one that others speak to. */
export function useOpenPage(view: RefObject<CommonWebViewRef | null>, isTold: boolean) {
  // Created once, because the cleanup recognizes its own entry by identity.
  const [page] = useState(() => ({ postMessage: (text: string) => view.current?.postMessage(text) }));
  const open = useLatestCallback(() => {
    if (isTold) session.webview = page;
  });
  useOnStale(open);
  useEffect(() => {
    open();
    return () => {
      // Another page may have taken over meanwhile; its entry must stay.
      if (session.webview === page) session.webview = null;
    };
  }, [open, page]);
}
