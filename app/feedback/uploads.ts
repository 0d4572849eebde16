import { HomeActions } from '#/actions';
import { dispatch, readState } from '#/session/session';

const uploads = () => readState(({ home }) => home.uploads);

/** Shows the file's name in the upload indicator while the work runs. Nothing is locked: the user can go on working. */
export async function whileUploading<T>(name: string, work: () => Promise<T>) {
  dispatch(HomeActions.setUploads([...uploads(), name]));
  try {
    return await work();
  } finally {
    const ended = uploads().indexOf(name);
    dispatch(HomeActions.setUploads(uploads().filter((_, index) => index !== ended)));
  }
}
