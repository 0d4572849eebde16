/* Browsers load pages anew by themselves. What their tab keeps lasts until it closes; a phone has none. */

export const keepInTab = (_text: string) => undefined;
export const keptInTab = (): string | null => null;
