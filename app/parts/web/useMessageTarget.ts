import { type RefObject, useEffect, useState } from 'react';
import { type CommonWebViewRef, useLatestCallback, useOnStale } from '#/components';
import { session } from '#/session/session';

/** Makes the page on top the target of messages from the rest of the app. Returns handlers for the page. */
export function useMessageTarget(view: RefObject<CommonWebViewRef | null>, isEnabled: boolean) {
  const [target] = useState(() => ({ postMessage: (text: string) => view.current?.postMessage(text) }));
  const register = useLatestCallback(() => {
    if (isEnabled) session.webview = target;
  });
  useOnStale(register);
  useEffect(() => {
    register();
    return () => {
      if (session.webview === target) session.webview = null;
    };
  }, [register, target]);
  return {
    onWritten({ text }: { text?: unknown }) {
      if (session.webview === target) session.webview.written = String(text);
    },
  };
}
