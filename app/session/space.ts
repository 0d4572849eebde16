import { HomeActions } from '#/actions';
import type { Space } from '#/domain/records';
import { storage } from '#/platform/storage';
import { put } from './session';

export const TEACHING_SPACE: Space = { type: 'teaching', title: '教学空间' };

/** The space is where the home tab stands; the device remembers it for the next start. */
export function chooseSpace(space: Space) {
  put(HomeActions.setSelectSpace(space));
  return storage.set({ select_space: JSON.stringify(space) });
}

export async function keptSpace(): Promise<Space | null> {
  try {
    const space: unknown = JSON.parse((await storage.get('select_space')) ?? 'null');
    return space && typeof space === 'object' && 'type' in space ? (space as Space) : null;
  } catch {
    return null;
  }
}
