import { localEntry } from './localEntry';

/** The address of a web page bundled with the app; `path` is its route, such as "#/note?node_id=1". */
export const localPage = (path = '') => (path ? `${localEntry()}#${path.replace(/^#/, '')}` : localEntry());

/** Only this very file: other local files may come from anywhere. */
export const isLocalPage = (address: string) => address.split('#')[0] === localEntry();
