import { pagesFolder } from './pagesFolder';

/** Where the web pages begin that travel inside the app. */
const entry = () => `${pagesFolder()}/portrait/index.html`;

/** The address of one of these pages; `path` is its route, such as "#/note?node_id=1". */
export const localPage = (path = '') => (path ? `${entry()}#${path.replace(/^#/, '')}` : entry());

/** Only this very file counts: others may have come from anywhere. */
export const isLocalPage = (address: string) => address.split('#')[0] === entry();
