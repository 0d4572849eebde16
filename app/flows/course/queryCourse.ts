import { asListed, courseFromSite } from '#/domain/courses';
import { isVisitor } from '#/domain/roles';
import { HomeApi } from '#/net/api';
import { mapData } from '#/net/response';
import { changeCourse } from './currentCourse';

/** Loads a course with the user's role in it, and updates the user's course lists with it. */
export const queryCourse = ({ group_id }: { group_id: string }) =>
  mapData(HomeApi.queryGroup({ group_id }), (found) => {
    const course = asListed({ ...found, name: found.site_name || found.name });
    if (!isVisitor(course.role)) changeCourse(course.id, (listed) => ({ ...listed, ...course }));
    return course;
  });

export const getGroupInfoBySiteId = ({ site_id }: { site_id: string }) =>
  mapData(HomeApi.groupBySiteId({ site_id }), (site) => courseFromSite(site_id, site));
