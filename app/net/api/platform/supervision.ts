import { service } from '../../endpoint';

const qm = service('qmApi', 'qm');

/** Supervision of courses. */
export const supervisionApi = {
  getSupervisorSiteLive: qm.post('supervisor/awyVideo/getSupervisorSiteLive'),
  getSupervisorStatistics: qm.get<{ schoolId: string; supervisorUserId: string; termCode: string }>(
    'supervisor/statistics/course/num',
  ),
  getSupervisorIdeaPage: qm.post('supervisor/course/supervisorResult/page'),
  getSupervisorTemplateSystemBySiteId: qm.get<{ siteId: string }>(
    'supervisor/course/getSupervisorTemplateSystemBySiteId',
  ),
  deleteSupervisorResult: qm.post<string[]>('supervisor/course/supervisorResult/delete/batch'),
  supervisorResult: qm.post('supervisor/course/supervisorResult'),
  getSupervisorTemplateSystemBySystemId: qm.get<{ templateSystemId: string }>('supervisor/templateSystem/'),
};
