import { useState } from 'react';
import { whileWaiting } from '#/session/sending';

/**
 * For rows that are saved as soon as they are touched. Changes in flight override the values in the store, the latest one
 * first: `pending.lock ?? course.lock`.
 */
export function useOptimisticChanges<Form extends object>() {
  const [changes, setChanges] = useState<Partial<Form>[]>([]);
  return {
    pending: Object.assign({}, ...changes) as Partial<Form>,
    async apply(change: Partial<Form>, save: () => Promise<unknown>) {
      setChanges((previous) => [...previous, change]);
      await whileWaiting(save);
      setChanges((previous) => previous.filter((other) => other !== change));
    },
  };
}
