import { HomeActions } from '#/actions';
import { listedCourses } from '#/domain/courses';
import type { Course } from '#/domain/records';
import { HomeApi, QMApi } from '#/net/api';
import { put, select } from '#/session/session';
import { askForList, latest } from '../flow';

const showCourses =
  (set: (courses: Course[]) => { type: string }) =>
  (courses: Course[], { time_flag }: { time_flag: number }) => {
    const listed = listedCourses(courses);
    put(HomeActions.setTeamTimeFlag(time_flag));
    put(set(listed));
  };

/**
 * The courses that the user studies, teaches, visited or collected, and how many there are.
 * What was asked for last counts, whichever answer comes first.
 */
export const courseListFlows = () => [
  latest(HomeActions.getTeamStudentList, {
    ask: ({ time_flag }) =>
      askForList(
        () => select(({ home }) => home.courseStuList.length),
        () => HomeApi.queryStudentGroups({ time_flag }),
      ),
    done: showCourses(HomeActions.setTeamStudentList),
  }),
  latest(HomeActions.getTeamTeacherList, {
    ask: ({ time_flag }) =>
      askForList(
        () => select(({ home }) => home.courseTeachList.length),
        () => HomeApi.queryTeacherGroups({ time_flag }),
      ),
    done: showCourses(HomeActions.setTeamTeacherList),
  }),
  latest(HomeActions.getTeamCountNum, {
    ask: () => QMApi.getSiteCountNum(),
    done: (counts) => put(HomeActions.setTeamCountNum(counts)),
  }),
  latest(HomeActions.getTeamVisitList, {
    ask: ({ pageNum = 1, pageSize = 10 }) => HomeApi.groupVisits({ page_num: pageNum, page_size: pageSize }),
    done: (visits, { pageNum = 1 }) => put(HomeActions.setTeamVisitList({ page: pageNum, data: visits })),
  }),
  latest(HomeActions.getTeamCollectList, {
    ask: ({ pageNum = 1, pageSize = 10 }) => HomeApi.queryGroupCollects({ page_num: pageNum, page_size: pageSize }),
    done: (collects, { pageNum = 1 }) => put(HomeActions.setTeamCollectList({ page: pageNum, data: collects })),
  }),
];
