/*
 * Reads and changes what teachers decide for a course: the modules that can be watched, the
 * application switches, how visible its resources are and which assistants students may use. Most
 * of this sits in one settings entry per course, which `settingsOf` finds and the handlers change
 * in place. Changes need a teacher of the course. The assistants themselves are a fixed list; the
 * settings hold only the codes switched on for students, and the menus are put together from both
 * on each request.
 */
import { courseAt, courseOf } from '../course';
import { EVENT } from '../eventCodes';
import { sendEvent } from '../events';
import { paths } from '../prefixes';
import type { Course } from '../records/courses';
import { refuse } from '../refusal';
import { needReader, needTeacher } from '../rights';
import type { School } from '../school';
import { on, service } from '../service';
import { flag, list, oneOf, readFields, text } from '../shapes';
import { QUESTIONS } from '../trees';

const ofCourse = { group_id: text };
/**
 * Gives the stored entry itself, not a copy, so assigning to its fields changes the school.
 * Creating a course adds this entry; without one the request is refused.
 */
const settingsOf = ({ courseSettings }: School, course: string) =>
  courseSettings.find(({ group_id }) => group_id === course) ?? refuse(50005, '课程不存在');

export const courseSettingService = service(paths.baseApi_inner, 'ov', {
  'GET group/filed/setting': on(ofCourse, (call) => {
    needReader(call, call.fields.group_id);
    const { can_watch_module } = settingsOf(call.school, call.fields.group_id);
    return { end_setting: { can_watch_module } };
  }),
  'POST group/end/setting': on(
    { ...ofCourse, can_watch_module: list(oneOf(1, 2, 3, 4, 5, 6, 7)) },
    ({ school, me, fields }) => {
      const { group_id, can_watch_module } = fields;
      needTeacher({ school, me }, group_id);
      settingsOf(school, group_id).can_watch_module = can_watch_module;
      return { end_setting: { can_watch_module } };
    },
  ),
  'GET group/application': on(ofCourse, (call) => {
    needReader(call, call.fields.group_id);
    return settingsOf(call.school, call.fields.group_id).applications;
  }),
  'POST group/application': on({ ...ofCourse, application_type: oneOf(4, 5, 6), status: oneOf(1, 2) }, (call) => {
    const { group_id, ...application } = call.fields;
    needTeacher(call, group_id);
    const settings = settingsOf(call.school, group_id);
    // Keeps one entry per type by taking out the old one first. With types 4, 5 and 6 stored,
    // sending 5 leaves them in the order 4, 6, 5.
    const others = settings.applications.filter(
      ({ application_type }) => application_type !== application.application_type,
    );
    settings.applications = [...others, application];
    return application;
  }),
  'POST group/resource/auto_public': on({ ...ofCourse, is_resource_auto_public: flag }, (call) => {
    const { group_id, is_resource_auto_public } = call.fields;
    needTeacher(call, group_id);
    // Changes the stored course and answers with the whole of it, not just the flag.
    return Object.assign(courseOf(call.school, group_id), { is_resource_auto_public });
  }),
  'POST group/resource/all_public': on({ ...ofCourse, is_all_public: flag }, (call) => {
    const { group_id, is_all_public } = call.fields;
    needTeacher(call, group_id);
    for (const node of call.school.resources) {
      // Resources of subgroups and question nodes keep the visibility they have, whatever the
      // teacher picks for the course.
      const isShown = node.group_id === group_id && !node.subgroup_groups_id && node.type !== QUESTIONS;
      if (isShown) node.public = is_all_public ? 2 : 1;
    }
    sendEvent(call, group_id, EVENT.visibilityChanged);
  }),
});

/** The assistants of a course, from GN001 to GN010. */
const MENUS = [
  '开放式问答助手',
  '交互式问答助手',
  '教学设计',
  '知识结构',
  '智能出题',
  '智能批改',
  '智能摘要',
  '启发式答题',
  '启发式学习',
  '答题解析',
].map((menuName, index) => ({ menuCode: `GN${String(index + 1).padStart(3, '0')}`, menuName }));

/**
 * The menu id joins the site id and the code, so the first assistant of site `s1` is `s1-GN001`.
 * `status` is 1 for all of them; only `stuStatus` depends on the course.
 */
const menusOf = (school: School, { id, site_id }: Course) =>
  MENUS.map((menu) => ({
    ...menu,
    menuId: `${site_id}-${menu.menuCode}`,
    siteId: site_id,
    status: 1,
    stuStatus: settingsOf(school, id).assistants.includes(menu.menuCode) ? 1 : 0,
  }));

const setting = { menuId: text, siteId: text, stuStatus: oneOf(0, 1) };

export const assistantService = service(paths.qmApi, 'qm', {
  /** type 2 asks for those that students may use */
  'GET siteDynamicMenu/queryOneSiteDynamicMenuList': on({ siteId: text, type: oneOf(1, 2) }, ({ school, fields }) =>
    menusOf(school, courseAt(school, fields.siteId)).filter(({ stuStatus }) => fields.type === 1 || stuStatus === 1),
  ),
  'GET siteDynamicMenu/siteStuStatusList': on({ siteId: text }, ({ school, fields }) =>
    menusOf(school, courseAt(school, fields.siteId)),
  ),
  'POST siteDynamicMenu/blindStuStatus': on({}, (call) => {
    for (const sent of call.list) {
      // Spreading makes an object of whatever the list holds: null or a number becomes an empty
      // one, which can then be checked like the others.
      const { fields, wrong } = readFields(setting, { ...(sent as object) }, () => false);
      if (wrong.length) refuse(400, '参数错误');
      // The entries may name different sites, so the course and the caller's rights are looked up
      // anew for each.
      const course = courseAt(call.school, fields.siteId);
      needTeacher(call, course.id);
      // Since menu ids contain the site id, an id that belongs to another course is not found here
      // and is refused.
      const { menuCode } =
        menusOf(call.school, course).find(({ menuId }) => menuId === fields.menuId) ?? refuse(400, '菜单不存在');
      const settings = settingsOf(call.school, course.id);
      // Taking the code out first keeps it from being stored twice when an assistant is switched
      // on again.
      const others = settings.assistants.filter((code) => code !== menuCode);
      settings.assistants = fields.stuStatus ? [...others, menuCode] : others;
    }
  }),
});
