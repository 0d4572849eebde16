import { useState } from 'react';

/**
 * For rows that are saved as soon as they are touched. While a change is on its way, it shows on top of what the store
 * holds, and of two for one row the later one; after that it is what the school has: `tapped.lock ?? course.lock`.
 */
export function useOptimisticChanges<Form extends object>() {
  const [taps, setTaps] = useState<Partial<Form>[]>([]);
  return {
    tapped: Object.assign({}, ...taps) as Partial<Form>,
    async tap(change: Partial<Form>, save: () => Promise<unknown>) {
      setTaps((before) => [...before, change]);
      await save();
      setTaps((before) => before.filter((one) => one !== change));
    },
  };
}
