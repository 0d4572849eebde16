import { number, pageOf, type Read, record, text } from './read';

/** A course in the public catalogue of the course platform. */
export const DiscoverRecord = record(
  { siteId: text },
  {
    siteName: text,
    /** the teachers as one text */
    teacherName: text,
    coverImg: text,
    /** 2 locked */
    lock1: number,
    joinType: number,
    termName: text,
    domainName: text,
    schoolShortName: text,
    departmentName: text,
    visitNum: number,
    courseMemberNum: number,
    courseProperty: text,
    creator: text,
  },
);
export type DiscoverRecord = Read<typeof DiscoverRecord>;

export const DiscoverPage = pageOf(DiscoverRecord);
export type DiscoverPage = Read<typeof DiscoverPage>;

/** Adds these fields under the names that a `Course` has for them. */
export const transFormCourse = (found: DiscoverRecord) => ({
  ...found,
  name: found.siteName,
  teachers: found.teacherName,
  cover_img: found.coverImg,
  lock: found.lock1,
  join_type: found.joinType,
});
export type DiscoverCourse = ReturnType<typeof transFormCourse>;
