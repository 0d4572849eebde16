import { HomeActions } from '#/actions';
import { getVideoRecordInfo } from '#/flows/files';
import { dispatchAsync } from '#/session/session';

/** Loads what a player needs for a stored sound. The record is undefined if it could not be loaded. */
export async function loadAudio(file: { quote_id: string }) {
  const address = await dispatchAsync(HomeActions.getCloudFileUrl(file));
  if (!address?.success) return address;
  const record = await getVideoRecordInfo({ media_id: file.quote_id });
  return { success: true as const, data: { url: address.data.url, record } };
}
