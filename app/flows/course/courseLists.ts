import { HomeActions } from '#/actions';
import { listedCourses } from '#/domain/courses';
import type { Course } from '#/domain/records';
import { courseApi, siteApi } from '#/net/api';
import { dispatch } from '#/session/session';
import { loads } from '../flow';

const showCourses =
  (set: (courses: Course[]) => { type: string }) =>
  (courses: Course[], { time_flag }: { time_flag: number }) => {
    const listed = listedCourses(courses);
    dispatch(HomeActions.setTeamTimeFlag(time_flag));
    dispatch(set(listed));
  };

/** The courses that the user studies, teaches, visited or collected, and how many there are. */
export const courseListFlows = () => [
  loads(HomeActions.getTeamStudentList, {
    single: true,
    held: ({ home }) => home.courseStuList,
    ask: ({ time_flag }) => courseApi.queryStudentGroups({ time_flag }),
    done: showCourses(HomeActions.setTeamStudentList),
  }),
  loads(HomeActions.getTeamTeacherList, {
    single: true,
    held: ({ home }) => home.courseTeachList,
    ask: ({ time_flag }) => courseApi.queryTeacherGroups({ time_flag }),
    done: showCourses(HomeActions.setTeamTeacherList),
  }),
  loads(HomeActions.getTeamCountNum, {
    ask: () => siteApi.getSiteCountNum(),
    done: (counts) => dispatch(HomeActions.setTeamCountNum(counts)),
  }),
  loads(HomeActions.getTeamVisitList, {
    single: true,
    held: ({ home }) => home.courseVisitList,
    ask: ({ pageNum = 1, pageSize = 10 }) => courseApi.groupVisits({ page_num: pageNum, page_size: pageSize }),
    done: (visits, { pageNum = 1 }) => dispatch(HomeActions.setTeamVisitList({ page: pageNum, data: visits })),
  }),
  loads(HomeActions.getTeamCollectList, {
    single: true,
    held: ({ home }) => home.courseCollectList,
    ask: ({ pageNum = 1, pageSize = 10 }) => courseApi.queryGroupCollects({ page_num: pageNum, page_size: pageSize }),
    done: (collects, { pageNum = 1 }) => dispatch(HomeActions.setTeamCollectList({ page: pageNum, data: collects })),
  }),
];
