import { HomeActions } from '#/actions';
import { dispatch, readState } from '#/session/session';
import { confirmRemoval } from './dialog';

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

/** For what restarts the app, and so ends uploads: asks first if there are any. */
export const confirmRestart = (restart: () => void) =>
  uploads().length ? confirmRemoval('提示', '文件还在上传，离开后会丢失。是否离开？', restart, '离开') : restart();
