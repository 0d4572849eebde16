/** Phones load no scripts after the start. */
export const installScriptLoader = () => undefined;
