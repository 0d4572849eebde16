/** What is chosen, by id and in the order of choosing, after one more press. */
export const toggled = (chosen: string[], id: string) =>
  chosen.includes(id) ? chosen.filter((other) => other !== id) : [...chosen, id];
