/** A random generator with a seed: the same seed gives the same sequence. */
export function diceOf(seed: number) {
  let state = seed;
  const next = () => {
    state = (state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(state ^ (state >>> 15), 1 | state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  };
  const below = (end: number) => Math.floor(next() * end);
  return {
    chance: (share: number) => next() < share,
    between: (least: number, most: number) => least + below(most - least + 1),
    one: <Thing>(things: readonly Thing[]) => things[below(things.length)],
  };
}
export type Dice = ReturnType<typeof diceOf>;
