/** Somebody or something that can be ticked. */
export type Option = { id: string; name?: string };

/** Choices are ids: a record that has loaded anew stays chosen. */
export const toggled = (chosen: string[], id: string) =>
  chosen.includes(id) ? chosen.filter((each) => each !== id) : [...chosen, id];

/** All that are offered, and nobody else. */
export function isAllChosen(options: Option[], chosen: string[]) {
  const ids = new Set(chosen);
  return ids.size === options.length && options.every(({ id }) => ids.has(id));
}
