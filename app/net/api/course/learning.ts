/*
 * Describes the requests that report learning time and visits, and those that read figures,
 * recommendations and reflections back. Reports of time and visits are sent with `changes: false`.
 * Reflections are read, created, changed and deleted on one path, told apart by the verb.
 */
import { StudentGrade, TeachingFigures } from '#/domain/portraitAdvice';
import { RankedStudent, StudentTotals } from '#/domain/ranking';
import { list, listOrEmpty, number, record } from '#/domain/read';
import { RecommendedResource, type Role } from '#/domain/records';
import { Reflection } from '#/domain/reflections';
import { LearnedTime, StudentTime } from '#/domain/studyTimes';
import { service } from '../../endpoint';

/**
 * The path does not tell which service is meant: `learnLength/learnRecord` belongs here, the
 * `learn_length` queries to the other one.
 */
const inner = service('baseApi_inner');
/**
 * `groupTeachingTip` is the one request here with the `ovBare` envelope. An answer `{ success:
 * true, a: 1 }` then yields the data `{ a: 1 }`, and a bare `{ success: true }` yields undefined.
 */
const stat = service('statApi');

/**
 * For the three queries about one resource. `learnRecord` spells the same id `resourceId`, so its
 * fields cannot be passed on to them.
 */
type OfResource = { group_id: string; resource_id: string };

/** Learning time, visits, recommendations and reflections. */
export const learningApi = {
  learnRecord: inner.post<{
    user_id: string;
    clientType: number;
    /**
     * This body mixes two spellings, `roleType` beside `group_id`, and `groupVisit` uses
     * `role_type` with a plain string. The names are sent as fields, so they should not be made
     * uniform.
     */
    roleType: Role;
    group_id: string;
    resourceId: string;
  }>('learnLength/learnRecord', { changes: false }),
  queryDurationByUser: stat
    .get<{ group_id: string; user_id: string; clientType: number; unit: number }>('learn_length/queryDurationByUser')
    .gives(list(record({}, { duration: number }))),
  queryResourceLearnTotal: stat.get<OfResource>('learn_length/resource/total').mayGive(LearnedTime),
  queryResourceStudyLearn: stat.get<OfResource>('learn_length/resource/student').mayGive(LearnedTime),
  queryResourceEveryStudy: stat.get<OfResource>('learn_length/resource/every_student').gives(listOrEmpty(StudentTime)),
  groupVisit: inner.post<{ group_id: string; role_type: string }>('statistics/group/visit', { changes: false }),
  queryMyRethink: inner
    .get<{ group_id: string; sort_filed: number; sort_type: number }>('resource/myRethink')
    .gives(listOrEmpty(Reflection)),
  createMyRethink: inner
    .post<{ group_id: string; title: string; content: string; outline: string }>('resource/myRethink')
    .mayGive(Reflection),
  updateMyRethink: inner.put<{ group_id: string; rethinkId: string; title: string; content: string; outline: string }>(
    'resource/myRethink',
  ),
  deleteMyRethink: inner.del<{ group_id: string; rethinkId: string }>('resource/myRethink', {
    inBody: ['group_id', 'rethinkId'],
  }),
  resourceRecommend: inner
    .get<{ group_id: string; role?: Role }>('resource/recommend')
    .gives(listOrEmpty(RecommendedResource)),
  /** Figures of each student of a course; students may not ask for them. */
  groupRank: stat.get<{ group_id: string }>('group/rank').gives(listOrEmpty(RankedStudent)),
  /** Totals of all students, in the whole course or in one sub-group. */
  studentTotals: stat
    .get<{ group_id: string; subgroup_id?: string; user_id?: string }>('group/students/total')
    .gives(StudentTotals),
  gradeStudentTip: inner.get<{ group_id: string; user_id: string }>('grade/student/tip').mayGive(StudentGrade),
  groupTeachingTip: stat
    .get<{ group_id: string; user_id: string }>('group/teaching/tip', { envelope: 'ovBare' })
    .mayGive(TeachingFigures),
};
