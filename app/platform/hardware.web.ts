const agent = globalThis.navigator?.userAgent ?? '';

/** The user agent of Android tablets lacks the word "Mobile". */
export const isTablet = /iPad|Tablet|Android(?!.*Mobile)/.test(agent);
export const isPhone = !isTablet && /Mobile|iPhone/.test(agent);
export const brand: string | null = null;
/** After the version of the system: "Android 14; Pixel 7)". */
export const modelName = /Android [^;)]*; ([^;)]+)/.exec(agent)?.[1] ?? (/iPhone|iPad/.exec(agent)?.[0] || null);
