import { service } from '../endpoint';

const stat = service('statApi');

/** How much of the platform the user uses. */
export const MineApi = {
  groupResourcePersonal: stat.get('group/resource/personal'),
  groupPersonal: stat.get('group/personal'),
  groupResourcePersonalFilesize: stat.get('group/resource/personalFilesize'),
};
