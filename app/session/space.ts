import { HomeActions } from '#/actions';
import { parseJson } from '#/domain/json';
import { readAs } from '#/domain/read';
import { Space } from '#/domain/records';
import { storage } from '#/platform/storage';
import { dispatch } from './session';

export const TEACHING_SPACE: Space = { type: 'teaching', title: '教学空间' };

/** Chooses what the home tab shows, and stores that for the next start. */
export function chooseSpace(space: Space) {
  dispatch(HomeActions.setSelectSpace(space));
  return storage.set({ select_space: JSON.stringify(space) });
}

export async function storedSpace() {
  const stored = parseJson(await storage.get('select_space'));
  return stored && readAs(Space, stored, 'select_space');
}
