import { list, number, record, text, time } from '#/domain/read';
import { service } from '../endpoint';

const stat = service('statApi');

const courses = list(record({}, { start_time: time, end_time: time }));

/** The user's usage of the platform. */
export const MineApi = {
  /** the user's resources by kind */
  groupResourcePersonal: stat
    .get<undefined>('group/resource/personal')
    .gives(list(record({ resource_type: text, count: number }, {}))),
  groupPersonal: stat.get<undefined>('group/personal').gives(record({}, { created: courses, joined: courses })),
  /** in bytes */
  groupResourcePersonalFilesize: stat
    .get<undefined>('group/resource/personalFilesize')
    .gives(record({}, { ossfilesize: number, mediafilesize: number })),
};
