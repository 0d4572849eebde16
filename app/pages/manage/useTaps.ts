import { useState } from 'react';

/**
 * For boxes that are saved as soon as they are tapped. While the school has not answered, the last tap on a box shows, and
 * counts; after that it is what the school has.
 */
export function useTaps<Box>() {
  const [taps, setTaps] = useState<{ boxes: Box[]; isOn: boolean }[]>([]);
  return {
    tapped: (box: Box) => taps.findLast(({ boxes }) => boxes.includes(box))?.isOn,
    async tap(boxes: Box[], isOn: boolean, save: () => Promise<unknown>) {
      const tap = { boxes, isOn };
      setTaps((before) => [...before, tap]);
      await save();
      setTaps((before) => before.filter((one) => one !== tap));
    },
  };
}
