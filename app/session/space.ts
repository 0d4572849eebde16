import { HomeActions } from '#/actions';
import { parseJson } from '#/domain/json';
import { readAs } from '#/domain/read';
import { Space, type User } from '#/domain/records';
import { storage } from '#/platform/storage';
import { dispatch, readState } from './session';

export const TEACHING_SPACE: Space = { type: 'teaching', title: '教学空间' };

/** Chooses what the home tab shows, and stores that for the next start. */
export function chooseSpace(space: Space) {
  dispatch(HomeActions.setSelectSpace(space));
  return storage.set({ select_space: JSON.stringify(space) });
}

/** Users whose role has ended return to the teaching space: the server refuses them the other one. */
export function leaveLostSpace({ manageSpaces }: Partial<User>) {
  const { type = TEACHING_SPACE.type } = readState(({ home }) => home.selectSpace);
  const isLost = type !== TEACHING_SPACE.type && manageSpaces?.every((space) => space.type !== type);
  if (isLost) void chooseSpace(TEACHING_SPACE);
}

export async function storedSpace() {
  const stored = parseJson(await storage.get('select_space'));
  return stored && readAs(Space, stored, 'select_space');
}
