import { HomeActions } from '#/actions';
import { dispatch, readState } from '#/session/session';

const uploads = () => readState(({ home }) => home.uploads);

/**
 * Shows the file's name in the upload indicator while the work runs. Nothing is locked: the user can go on working.
 * `screen` is the key of a screen whose web page waits for the file: it asks before the user leaves.
 */
export async function whileUploading<T>(name: string, work: () => Promise<T>, screen?: string) {
  const upload = { name, screen };
  dispatch(HomeActions.setUploads([...uploads(), upload]));
  try {
    return await work();
  } finally {
    dispatch(HomeActions.setUploads(uploads().filter((other) => other !== upload)));
  }
}
