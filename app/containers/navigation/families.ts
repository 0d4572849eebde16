/** The pages of each family. A phone has them all; `families.web.ts` loads them in browsers. */
export const families = {
  activity: () => require('#/pages/activity') as typeof import('#/pages/activity'),
  classroom: () => require('#/pages/classroom') as typeof import('#/pages/classroom'),
  course: () => require('#/pages/course') as typeof import('#/pages/course'),
  document: () => require('#/pages/document') as typeof import('#/pages/document'),
  group: () => require('#/pages/group') as typeof import('#/pages/group'),
  groupResource: () => require('#/pages/groupResource') as typeof import('#/pages/groupResource'),
  manage: () => require('#/pages/manage') as typeof import('#/pages/manage'),
  media: () => require('#/pages/media') as typeof import('#/pages/media'),
  member: () => require('#/pages/member') as typeof import('#/pages/member'),
  message: () => require('#/pages/message') as typeof import('#/pages/message'),
  mine: () => require('#/pages/mine') as typeof import('#/pages/mine'),
  scan: () => require('#/pages/scan') as typeof import('#/pages/scan'),
  supervision: () => require('#/pages/supervision') as typeof import('#/pages/supervision'),
  task: () => require('#/pages/task') as typeof import('#/pages/task'),
  tool: () => require('#/pages/tool') as typeof import('#/pages/tool'),
  visit: () => require('#/pages/visit') as typeof import('#/pages/visit'),
};
