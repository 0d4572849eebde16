/** For browsers only: on phones, screens and dialogs take their time to go. */
export const ignoreStrayClicks = () => undefined;
