import { HomeActions } from '#/actions';
import { put, select } from '#/session/session';

const uploads = () => select(({ home }) => home.uploads);

/** A small sign names what is being uploaded, for as long as that takes. It locks nothing: the user goes on working. */
export async function whileUploading<T>(name: string, work: () => Promise<T>) {
  put(HomeActions.setUploads([...uploads(), name]));
  try {
    return await work();
  } finally {
    const ended = uploads().indexOf(name);
    put(HomeActions.setUploads(uploads().filter((_, index) => index !== ended)));
  }
}
