const agent = globalThis.navigator?.userAgent ?? '';

/** Tablets with Android leave out the word "Mobile". */
export const isTablet = /iPad|Tablet|Android(?!.*Mobile)/.test(agent);
export const isPhone = !isTablet && /Mobile|iPhone/.test(agent);
export const brand: string | null = null;
/** Between the system's version and the end of the bracket: "Android 14; Pixel 7)". */
export const modelName = /Android [^;)]*; ([^;)]+)/.exec(agent)?.[1] ?? (/iPhone|iPad/.exec(agent)?.[0] || null);
