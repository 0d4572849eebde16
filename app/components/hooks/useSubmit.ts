import { useRef, useState } from 'react';
import { whileSending } from '#/session/sending';
import { useShowing } from './useOnStale';

/**
 * Sends one thing at a time, however often the user presses: `<Button busy={busy} onPress={() => submit(…)} />`.
 * Nor does it send from a screen that is just closing because all went well.
 */
export function useSubmit() {
  const [busy, setBusy] = useState(false);
  const underWay = useRef(false);
  const isShowing = useShowing();
  const submit = async (work: () => Promise<unknown>) => {
    if (underWay.current || !isShowing()) return;
    underWay.current = true;
    setBusy(true);
    await whileSending(work).finally(() => {
      underWay.current = false;
      setBusy(false);
    });
  };
  return { busy, submit: (work: () => Promise<unknown>) => void submit(work) };
}
