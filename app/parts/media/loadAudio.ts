import { HomeActions } from '#/actions';
import { getVideoRecordInfo } from '#/flows/courseCalls';
import { dispatchAsync } from '#/session/session';

/** All that a player needs to play a stored sound; the record is missing when it could not be had. */
export async function loadAudio(file: { quote_id: string }) {
  const address = await dispatchAsync(HomeActions.getCloudFileUrl(file));
  if (!address?.success) return address;
  const record = await getVideoRecordInfo({ media_id: file.quote_id });
  return { success: true as const, data: { url: address.data.url, record } };
}
