/** A course as the course platform lists it for people who look around. */
export interface DiscoverRecord {
  siteId: string;
  siteName: string;
  /** the teachers as one text */
  teacherName?: string;
  coverImg?: string;
  /** 2 locked */
  lock1?: number;
  joinType?: number;
  termName?: string;
  domainName?: string;
  schoolShortName?: string;
  departmentName?: string;
  visitNum?: number;
  courseMemberNum?: number;
  courseProperty?: string;
  creator?: string;
}
export type DiscoverPage = { records?: DiscoverRecord[]; total?: number };

/** The same with the names that a course's own record has for these fields. */
export const transFormCourse = (found: DiscoverRecord) => ({
  ...found,
  name: found.siteName,
  teachers: found.teacherName,
  cover_img: found.coverImg,
  lock: found.lock1,
  join_type: found.joinType,
});
export type DiscoverCourse = ReturnType<typeof transFormCourse>;
