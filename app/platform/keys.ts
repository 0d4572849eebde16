/** For on-screen keypads: in a browser the physical keyboard works, too. */
export const onKey = (_handler: (key: string) => void) => () => undefined;
