/** Phones have no window around the app that it could leave or fill. */
export const isFullScreen = () => false;
export const onFullScreen = (_handler: () => void) => () => undefined;
