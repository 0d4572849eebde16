/*
 * Describes the places in the app whose use is recorded. The exported functions build a new
 * `TrackingPoint` at each call through `point`, so that all have the same shape; nothing is sent
 * or stored here. Fixed places need no arguments, while others put ids, keys or names from the
 * caller into the id, the title or the directory. These strings are what a record is recognised
 * by, so that a changed one no longer matches the records made with it before.
 */
import { STUDENT } from './roles';

/** A page, tab or button whose use is tracked in the learning records. */
export interface TrackingPoint {
  /**
   * Not unique to one item everywhere: several tabs or tasks can share an id, and then the title
   * or the directory tells them apart.
   */
  id: string;
  definition: {
    extensions_type: 'websitebanner' | 'mainsider' | 'button' | 'tabs' | 'tab' | 'list';
    extensions_title: string;
    /** where it stands in the app's menus */
    extensions_directory: string;
  };
}

/**
 * Without a directory the title is used for both, as in `course_code_point`. A path goes from the
 * outer menu to the inner one, and the caller passes it whole. Nothing is escaped, so that a slash
 * in a course name looks like one more level.
 */
const point = (
  id: string,
  type: TrackingPoint['definition']['extensions_type'],
  title: string,
  directory = title,
): TrackingPoint => ({
  id,
  definition: { extensions_type: type, extensions_title: title, extensions_directory: directory },
});

/* Documents */

export const note_point = () => point('banner-tab-mynote', 'websitebanner', '我的文档');
/**
 * The directory of the entries in this side menu is just their section, without their own title.
 * The entries of a course below repeat their title at the end of the path.
 */
export const note_latest_point = () => point('mycourse-mainsider-latest', 'mainsider', '最新', '我的文档');
export const note_favorites_point = () => point('mycourse-mainsider-favorites', 'mainsider', '我的收藏', '我的文档');
export const note_shared_point = () => point('mycourse-mainsider-shared', 'mainsider', '我的分享', '我的文档');
export const note_tags_point = () => point('mycourse-mainsider-tags', 'mainsider', '标签', '我的文档');
export const note_trash_point = () => point('mycourse-mainsider-trash', 'mainsider', '回收站', '我的文档');

/* Courses */

export const course_point = () => point('banner-tab-mycourse', 'websitebanner', '我的课程');
export const course_creator_point = () => point('group-home-group_creator', 'button', '创建课程', '我的课程/创建课程');
export const course_join_point = () => point('group-home-group_finder', 'button', '加入课程', '我的课程/加入课程');
export const course_code_point = () => point('group-show_qr_code', 'button', '二维码');
/**
 * Each course has an id of its own here, while the title is the same for all. For the course 5
 * named 物理, the id is `group_card.5` and the directory 我的课程/物理.
 */
export const course_card_point = (courseId: string, courseName: string) =>
  point(`group_card.${courseId}`, 'button', '我的课程', `我的课程/${courseName}`);
export const course_task_point = () => point('group.mainsider.task', 'mainsider', '任务', '我的课程/任务');
export const course_notice_point = () => point('group.mainsider.notice', 'mainsider', '通知公告', '我的课程/通知公告');
export const course_member_point = () => point('group.mainsider.member', 'mainsider', '成员', '我的课程/成员');
export const course_subgroup_point = () => point('group.mainsider.subgroup', 'mainsider', '分组', '我的课程/分组');
export const course_active_point = () => point('group.mainsider.active', 'mainsider', '动态', '我的课程/动态');
export const course_portrayal_point = () =>
  point('group.mainsider.portrayal', 'mainsider', '课程画像', '我的课程/课程画像');
export const course_study_point = (title: string) =>
  point('group.mainsider.scores', 'mainsider', title, `我的课程/${title}`);
/**
 * One id serves all tabs, so that the title and the path have to tell which was opened. Any role
 * but `STUDENT` counts as looking at the results of students, also one that is added later.
 */
export const course_study_item_point = (courseId: string, role: number, title: string) =>
  point(
    'course-score-page-switch',
    'tabs',
    title,
    `课程(${courseId})/${role === STUDENT ? '我的学情' : '学生学情'}/${title}`,
  );
export const course_manager_point = () => point('group.mainsider.home', 'mainsider', '课程管理', '我的课程/课程管理');
/**
 * As all tabs of the course management share the id, `title` must be the text of the tab that was
 * chosen; it ends up in the path as well.
 */
export const course_manager_item_point = (courseId: string, title: string) =>
  point('course-manage-switch-tab', 'tabs', title, `我的课程/课程(${courseId})/课程管理/${title}`);
export const course_tool_point = () => point('group.mainsider.tools', 'mainsider', '课程工具', '我的课程/课程工具');
/**
 * Here the key makes the id different for each tool: the key `vote` gives `ov_course_tools_vote`.
 * Renaming a key therefore changes the id.
 */
export const course_tool_item_point = (key: string, title: string) =>
  point(`ov_course_tools_${key}`, 'button', title, `我的课程/课程工具/${title}`);
/**
 * The three tabs of a group have fixed ids and titles. Which course and group they belong to is
 * found only in the directory.
 */
export const course_subgroup_resource_point = (courseId: string, subgroupId: string) =>
  point('subgroup-tab-resource', 'tab', '资源', `我的课程/课程(${courseId})/分组/小组(${subgroupId})/资源`);
export const course_subgroup_task_point = (courseId: string, subgroupId: string) =>
  point('subgroup-tab-task', 'tab', '任务', `我的课程/课程(${courseId})/分组/小组(${subgroupId})/任务`);
export const course_subgroup_member_point = (courseId: string, subgroupId: string) =>
  point('subgroup-tab-member', 'tab', '组员', `我的课程/课程(${courseId})/分组/小组(${subgroupId})/组员`);
/**
 * The class id goes into the path, so that for a new class the point can be built only once its id
 * is known.
 */
export const course_subclass_create_point = (courseId: string, classId: string) =>
  point('course-create-subclass', 'button', '新增班级', `我的课程/课程(${courseId})/成员/新增班级(${classId})`);
export const course_subclass_delete_point = (courseId: string, classId: string) =>
  point('course-delete-subclass', 'button', '删除班级', `我的课程/课程(${courseId})/成员/删除班级(${classId})`);
export const course_subclass_update_point = (courseId: string, classId: string) =>
  point('course-update-subclass', 'button', '重命名班级', `我的课程/课程(${courseId})/成员/重命名班级(${classId})`);
export const course_apply_champion_point = (courseId: string) =>
  point('apply-champion-course', 'button', '申请参与评审', `我的课程/课程(${courseId})/课程管理/金课评审/申请参与评审`);

/* Messages and profile */

export const message_item_point = (title: string) =>
  point('message-center-switch-menu', 'list', title, `消息中心/${title}`);
/**
 * Unlike the entries of the message centre, which share one id, each entry here gets its own from
 * the key.
 */
export const mine_item_point = (key: string, title: string) =>
  point(`my-account-menu-change-${key}`, 'list', title, `个人中心/${title}`);
export const mine_apply_school_point = (schoolId: string) =>
  point('apply-join-school', 'button', '申请加入学校', `个人中心/申请加入学校(${schoolId})`);
export const mine_exit_school_point = (schoolName: string, schoolId: string) =>
  point('exit-from-school', 'button', '退出学校', `个人中心/$${schoolName}/退出学校(${schoolId})`);
export const mine_edit_school_point = (schoolName: string, schoolId: string) =>
  point('edit-school-setting', 'button', '编辑学校信息', `个人中心/$${schoolName}/编辑学校信息(${schoolId})`);

/* Live classes */

export const class_enter_to_course_point = () =>
  point('group.resource.enter_to_course', 'button', '开始上课', '我的课程/课程内容/开始上课');
export const class_exit_from_course_point = () =>
  point('group.resource.exit_from_course', 'button', '退出课堂', '课堂活动/退出课堂');
export const class_next_courseware_point = () =>
  point('classroom-toolbar-next-courseware', 'button', '下一活动', '课堂/工具栏/下一活动');
/**
 * "Last" is the previous activity, as the title says, and not the final one.
 */
export const class_last_courseware_point = () =>
  point('classroom-toolbar-last-courseware', 'button', '上一活动', '课堂/工具栏/上一活动');
export const class_sign_in_point = () => point('classroom-toolbar-sign-in', 'button', '签到', '课堂/工具栏/签到');
export const class_select_student_point = () =>
  point('classroom-toolbar-select-student', 'button', '选人提问', '课堂/工具栏/选人提问');
export const class_race_select_point = () =>
  point('classroom-toolbar-race-select', 'button', '抢答', '课堂/工具栏/抢答');
export const class_raise_hand_point = () => point('classroom-toolbar-raise-hand', 'button', '举手', '课堂/工具栏/举手');
/**
 * All kinds of tasks started from the toolbar share this id; only the title and the end of the
 * path differ.
 */
export const class_publish_task_point = (title: string) =>
  point('classroom-toolbar-task', 'button', title, `课堂/工具栏/${title}`);

/* Home */

export const task_uncheck_point = () => point('course-home-banner-uncheck-task', 'button', '待批阅', '任务提醒/待批阅');
export const task_unstudy_point = () =>
  point('course-home-banner-unstudy-task', 'button', '待完成任务', '任务提醒/待完成任务');
export const robot_point = () => point('ov-fixed-box-robot', 'button', 'Orvia助手');
