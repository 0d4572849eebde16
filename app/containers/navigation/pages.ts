/** The pages of each family, from the moment that one of its screens opens. */
export const activity = () => require('#/pages/activity') as typeof import('#/pages/activity');
/**
 * The `require` stands inside the function, so a page module runs at the first call and not when
 * this module loads; later calls get the cached module.
 */
export const classroom = () => require('#/pages/classroom') as typeof import('#/pages/classroom');
/**
 * Not the same as `courses`, which both `families` files add themselves, from
 * `#/pages/course/first`.
 */
export const course = () => require('#/pages/course') as typeof import('#/pages/course');
/**
 * Within this module the name hides the browser's global `document`.
 */
export const document = () => require('#/pages/document') as typeof import('#/pages/document');
export const home = () => require('#/pages/home') as typeof import('#/pages/home');
export const subgroup = () => require('#/pages/subgroup') as typeof import('#/pages/subgroup');
export const manage = () => require('#/pages/manage') as typeof import('#/pages/manage');
export const media = () => require('#/pages/media') as typeof import('#/pages/media');
export const member = () => require('#/pages/member') as typeof import('#/pages/member');
export const message = () => require('#/pages/message') as typeof import('#/pages/message');
export const mine = () => require('#/pages/mine') as typeof import('#/pages/mine');
export const review = () => require('#/pages/review') as typeof import('#/pages/review');
export const scan = () => require('#/pages/scan') as typeof import('#/pages/scan');
export const supervision = () => require('#/pages/supervision') as typeof import('#/pages/supervision');
export const task = () => require('#/pages/task') as typeof import('#/pages/task');
export const tool = () => require('#/pages/tool') as typeof import('#/pages/tool');
/**
 * A family added to this list reaches `families.ts` through its spread, but `families.web.ts`
 * needs an accessor written by hand.
 */
export const visit = () => require('#/pages/visit') as typeof import('#/pages/visit');
