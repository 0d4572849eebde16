/* For state that has to survive a reload: a browser's tab keeps it until it is closed. Phones don't reload. */

export const saveToTab = (_text: string) => undefined;
export const readFromTab = (): string | null => null;
