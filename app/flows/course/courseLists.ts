/*
 * Connects the list actions to the course and site APIs and stores the answers in the `home`
 * state. `loads` receives the action, the request and what to do on success; the payload of the
 * action goes to both callbacks. Studied and taught courses share `showCourses`, while visited and
 * collected ones come in pages and are stored with their page number.
 */
import { HomeActions } from '#/actions';
import { listedCourses } from '#/domain/courses';
import type { Course } from '#/domain/records';
import { courseApi, siteApi } from '#/net/api';
import { inBackground } from '#/net/request';
import { dispatch } from '#/session/session';
import { loads } from '../flow';

/**
 * The first call binds the setter, the second is the success callback. The flag is set here and
 * not when the request starts, so it keeps matching the list: if 3 is refused while the list for 1
 * is showing, the flag stays 1.
 */
const showCourses =
  (set: (courses: Course[]) => { type: string }) =>
  (courses: Course[], { time_flag }: { time_flag: number }) => {
    const listed = listedCourses(courses);
    dispatch(HomeActions.setTeamTimeFlag(time_flag));
    dispatch(set(listed));
  };

/** The lists of courses that the user studies, teaches, has visited or collected, and their counts. */
export const courseListFlows = () => [
  loads(HomeActions.getTeamStudentList, {
    latestOnly: true,
    refetchIfChanged: ({ home }) => home.courseStuList,
    request: ({ time_flag }) => courseApi.queryStudentGroups({ time_flag }),
    onSuccess: showCourses(HomeActions.setTeamStudentList),
  }),
  loads(HomeActions.getTeamTeacherList, {
    latestOnly: true,
    refetchIfChanged: ({ home }) => home.courseTeachList,
    request: ({ time_flag }) => courseApi.queryTeacherGroups({ time_flag }),
    onSuccess: showCourses(HomeActions.setTeamTeacherList),
  }),
  loads(HomeActions.getTeamCountNum, {
    // Missing counts show by themselves, and end no sign-in.
    request: () => inBackground(() => siteApi.getSiteCountNum()),
    onSuccess: (counts) => dispatch(HomeActions.setTeamCountNum(counts)),
  }),
  loads(HomeActions.getTeamVisitList, {
    latestOnly: true,
    refetchIfChanged: ({ home }) => home.courseVisitList,
    request: ({ pageNum = 1, pageSize = 10 }) => courseApi.groupVisits({ page_num: pageNum, page_size: pageSize }),
    // The callback gets the original payload, without the defaults applied in `request`, so page 1
    // has to be filled in again. A payload of `{ pageSize: 2 }` requests and stores page 1.
    onSuccess: (visits, { pageNum = 1 }) => dispatch(HomeActions.setTeamVisitList({ page: pageNum, data: visits })),
  }),
  loads(HomeActions.getTeamCollectList, {
    latestOnly: true,
    refetchIfChanged: ({ home }) => home.courseCollectList,
    request: ({ pageNum = 1, pageSize = 10 }) =>
      courseApi.queryGroupCollects({ page_num: pageNum, page_size: pageSize }),
    onSuccess: (collects, { pageNum = 1 }) =>
      dispatch(HomeActions.setTeamCollectList({ page: pageNum, data: collects })),
  }),
];
