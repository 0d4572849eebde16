/** A person or item that can be selected. */
export type Option = { id: string; name?: string };

/** Selections are kept as ids, so they survive when the records are loaded again. */
export const toggled = (chosen: string[], id: string) =>
  chosen.includes(id) ? chosen.filter((each) => each !== id) : [...chosen, id];

/** Whether all options are selected, and nothing else. */
export function isAllChosen(options: Option[], chosen: string[]) {
  const ids = new Set(chosen);
  return ids.size === options.length && options.every(({ id }) => ids.has(id));
}
