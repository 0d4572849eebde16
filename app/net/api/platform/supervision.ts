/*
 * Declares the requests of course supervision: the courses to supervise, the feedback given on
 * them and the templates for it. A template is found either by the course or by its own id, and
 * both ways read it alike. The POSTs for pages carry `isQuery`; those that store or delete
 * feedback don't.
 */
import { pageOf } from '#/domain/read';
import { type FeedbackBody, SupervisedCourse, SupervisorResult, SupervisorTemplate } from '#/domain/supervision';
import { service } from '../../endpoint';

const qm = service('qmApi', 'qm');

/**
 * The page number is called `current` here but `pageNum` in `IdeasPage`: page 2 is `current: 2`
 * for courses and `pageNum: 2` for feedback, so the types can't be merged.
 */
type SitesPage = { current: number; pageSize: number; supervisorStatus: string };
type IdeasPage = { pageNum: number; pageSize: number; siteId?: string; supervisorUserId: string; schoolId?: string };

/** Supervision of courses. */
export const supervisionApi = {
  /** needs the header `schoolId`; status "0" are the courses on which nobody has given feedback yet, "1" the others */
  getSupervisorSiteLive: qm
    .post<SitesPage>('supervisor/awyVideo/getSupervisorSiteLive', { isQuery: true })
    .gives(pageOf(SupervisedCourse)),
  getSupervisorStatistics: qm.get<{ schoolId: string; supervisorUserId: string; termCode: string }>(
    'supervisor/statistics/course/num',
  ),
  /** with an empty `supervisorUserId`, the feedback of all supervisors */
  getSupervisorIdeaPage: qm
    .post<IdeasPage>('supervisor/course/supervisorResult/page', { isQuery: true })
    .gives(pageOf(SupervisorResult)),
  getSupervisorTemplateSystemBySiteId: qm
    .get<{ siteId: string }>('supervisor/course/getSupervisorTemplateSystemBySiteId')
    .mayGive(SupervisorTemplate),
  deleteSupervisorResult: qm.post<string[]>('supervisor/course/supervisorResult/delete/batch'),
  supervisorResult: qm.post<FeedbackBody>('supervisor/course/supervisorResult'),
  getSupervisorTemplateSystemBySystemId: qm
    .get<{ templateSystemId: string }>('supervisor/templateSystem/')
    .mayGive(SupervisorTemplate),
};
