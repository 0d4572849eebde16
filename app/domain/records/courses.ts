import { flag, list, number, orNull, type Read, record, text, time, withDefault, writtenText } from '../read';
import { CourseEvent } from './events';

const teacherList = list(record({ role: number }, { nickname: text }));
/** Some records hold the names of the teachers as one text; `getMainTeacherInfo` takes both. */
const teachers = (value: unknown) => text(value) || teacherList(value);

export const Course = record(
  { id: text },
  {
    name: text,
    /** the number by which people find the course */
    key: text,
    /** the signed-in user's role in it */
    role: number,
    teachers,
    member_count: number,
    /** the course's id with the course platform */
    site_id: text,
    /** what that platform calls it */
    site_name: text,
    cover_img: text,
    /** text on the course's card */
    custom_info: text,
    description: text,
    /** 1 private, 2 its members, 3 its school, 4 everyone */
    public_type: text,
    /** 1 after approval, 2 freely, 3 nobody */
    join_type: number,
    lock: number,
    /** 1 archived */
    filed: number,
    /** 2 when the user who searched is in it already */
    member_staus: number,
    creator: text,
    /** 2 opened by a teacher, 0 and 1 by the school */
    origin_type: text,
    /** 1 ordinary, 2 MOOC */
    course_property: text,
    /** 1 while a class is running */
    course_status: orNull(number),
    start_time: time,
    end_time: time,
    created_at: time,
    term_name: text,
    term_code: text,
    school_id: text,
    school_name: text,
    domain_name: text,
    department_name: text,
    visit_number: number,
    is_resource_auto_public: flag,
    enshrine_status: flag,
  },
);
export type Course = Read<typeof Course>;

/** A course as people who are no members of it find it on the platform. */
export const CourseSite = record(
  { group_id: text },
  {
    site_name: text,
    /** as one text */
    teacher_names: text,
    /** 1 while a class is running */
    status: number,
    public_type: text,
    course_property: text,
    member_count: number,
    cover_img: text,
    end_time: time,
    school_id: text,
  },
);
export type CourseSite = Read<typeof CourseSite>;

/** How many courses the user studies (`s`) and teaches (`t`): 1 running, 2 about to start, 3 over. */
export const CourseCounts = record({}, { s1: number, s2: number, s3: number, t1: number, t2: number, t3: number });
export type CourseCounts = Read<typeof CourseCounts>;

/** Limits that hold for every course. */
export const CourseConfig = record(
  {},
  {
    group_member_number: number,
    mooc_group_member_number: number,
    /** how many documents somebody may keep */
    ta_node_resource_number: number,
  },
);
export type CourseConfig = Read<typeof CourseConfig>;

/** What students may still see once the course is over. */
export const EndSetting = record({}, { can_watch_module: list(number) });
export type EndSetting = Read<typeof EndSetting>;

export const CourseOutline = record(
  { id: text },
  {
    title: text,
    /** 0 is the head */
    sort_position: number,
    content: writtenText,
  },
);
export type CourseOutline = Read<typeof CourseOutline>;

/** An assistant that teachers may switch on for students. */
export const AiMenu = record(
  { menuCode: text },
  {
    menuId: text,
    menuName: text,
    /** 1 on, 0 off: for the course, and for its students */
    status: number,
    stuStatus: number,
    siteId: text,
  },
);
export type AiMenu = Read<typeof AiMenu>;

export interface AdvanceManager {
  robot_helper?: AiMenu[];
  intelligent_helper?: AiMenu[];
}

/** An entry of the course's feed. */
export const CourseNotice = record({ createdAt: time, body: CourseEvent }, {});
export type CourseNotice = Read<typeof CourseNotice>;

export const TeachingClass = record(
  { class_id: text, class_name: withDefault(text, '') },
  { group_id: text, member_count: number },
);
export type TeachingClass = Read<typeof TeachingClass>;

/** A function that a course may switch on (2) or off (1). */
export const CourseApplication = record({ application_type: number }, { status: number });
export type CourseApplication = Read<typeof CourseApplication>;

export const Announcement = record({ id: text }, { content: text, created_at: time });
export type Announcement = Read<typeof Announcement>;
