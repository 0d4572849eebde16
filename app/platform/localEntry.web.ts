/**
 * The entry page lies under the origin that serves the app itself.
 */
export const localEntry = () => `${location.origin}/portrait/index.html`;
