/** For keypads that are drawn on the screen: in a browser they go by a real keyboard's keys too. */
export const onKey = (_handler: (key: string) => void) => () => undefined;
