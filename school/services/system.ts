import { paths } from '../prefixes';
import { refuse } from '../refusal';
import { Bare, on, open, service } from '../service';
import { oneOf, text } from '../shapes';

/** Apps ask before anybody has signed in. */
export const versionService = service(paths.baseApi_inner, 'ov', {
  'GET ta_node/version': open({ device: oneOf('android', 'ios') }, ({ school, fields }) =>
    school.versions.find(({ id }) => id === fields.device),
  ),
});

export const noticeService = service(paths.qmApi, 'qm', {
  'GET notice/lastestUrgentNotice': on({}, ({ school }) => school.notices.at(-1)),
});

/** The configuration host of the platform, which also knows who is signed in. */
export const configService = service('api/v1/config/', 'ov', {
  /** Says in whose network an app is. None that a school is in keeps films of its own. */
  'GET isIpWhitelist': open({}, () => new Bare({ code: 200, data: { location: '' } })),
  /** How apps use the AI service. */
  'GET global': on({}, () => {
    const ov_ai_app_config = JSON.stringify({ chat_ai: { learn_limit: 20 } });
    return new Bare({ code: 200, data: { ov_ai_token: 'ai-token', ov_ai_app_config } });
  }),
});

/** Offers patches to browsers, which have no service for them. */
export const patchService = service('patches/', 'ov', {
  'GET latest': open({ key: text }, ({ school }) => school.patches.find(({ offered }) => offered)),
  'GET code/:id': open({ key: text, id: text }, ({ school, fields }) => {
    const patch = school.patches.find(({ id }) => id === fields.id) ?? refuse(404, 'no such patch');
    return '0'.repeat(patch.size);
  }),
});
