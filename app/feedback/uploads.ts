import { HomeActions } from '#/actions';
import { dispatch, readState } from '#/session/session';

const uploads = () => readState(({ home }) => home.uploads);

/** A small sign names what is being uploaded, for as long as that takes. It locks nothing: the user goes on working. */
export async function whileUploading<T>(name: string, work: () => Promise<T>) {
  dispatch(HomeActions.setUploads([...uploads(), name]));
  try {
    return await work();
  } finally {
    const ended = uploads().indexOf(name);
    dispatch(HomeActions.setUploads(uploads().filter((_, index) => index !== ended)));
  }
}
