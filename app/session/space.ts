import { HomeActions } from '#/actions';
import { readRecord } from '#/domain/json';
import { readAs } from '#/domain/read';
import { Space } from '#/domain/records';
import { storage } from '#/platform/storage';
import { dispatch } from './session';

export const TEACHING_SPACE: Space = { type: 'teaching', title: '教学空间' };

/** The space is where the home tab stands; the device remembers it for the next start. */
export function chooseSpace(space: Space) {
  dispatch(HomeActions.setSelectSpace(space));
  return storage.set({ select_space: JSON.stringify(space) });
}

export async function keptSpace() {
  const kept = readRecord(await storage.get('select_space'));
  return kept && readAs(Space, kept, 'select_space');
}
