import type { Role } from '#/domain/records';
import type { LearnedTime, RecommendedResource, StudentGrade, StudentTime, TeachingFigures } from '#/domain/study';
import { service } from '../../endpoint';

const inner = service('baseApi_inner');
const stat = service('statApi');

type OfResource = { group_id: string; resource_id: string };

/** Learning time, visits, recommendations and reflections. */
export const learningApi = {
  learnRecord: inner.post<{
    user_id: string;
    clientType: number;
    roleType: Role;
    group_id: string;
    resourceId: string;
  }>('learnLength/learnRecord'),
  queryDurationByUser: stat.get<
    { group_id: string; user_id: string; clientType: number; unit: number },
    { duration: number }[]
  >('learn_length/queryDurationByUser'),
  queryResourceLearnTotal: stat.get<OfResource, LearnedTime>('learn_length/resource/total'),
  queryResourceStudyLearn: stat.get<OfResource, LearnedTime>('learn_length/resource/student'),
  queryResourceEveryStudy: stat.get<OfResource, StudentTime[]>('learn_length/resource/every_student'),
  groupVisit: inner.post<{ group_id: string; role_type: string }>('statistics/group/visit'),
  queryMyRethink: inner.get<{ group_id: string; sort_filed: string; sort_type: string }>('resource/myRethink'),
  createMyRethink: inner.post<{ group_id: string; title: string; content: string; outline: string }>(
    'resource/myRethink',
  ),
  updateMyRethink: inner.put<{ group_id: string; rethinkId: string; title: string; content: string; outline: string }>(
    'resource/myRethink',
  ),
  deleteMyRethink: inner.del<{ group_id: string; rethinkId: string }>('resource/myRethink', {
    inBody: ['group_id', 'rethinkId'],
  }),
  resourceRecommend: inner.get<{ group_id: string; role?: Role }, RecommendedResource[]>('resource/recommend'),
  gradeStudentTip: inner.get<{ group_id: string; user_id: string }, StudentGrade>('grade/student/tip'),
  groupTeachingTip: stat.get<{ group_id: string; user_id: string }, TeachingFigures>('group/teaching/tip'),
};
