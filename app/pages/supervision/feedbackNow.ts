import type { SupervisorResult } from '#/domain/supervision';
import { QMApi } from '#/net/api';
import { findInPages } from '#/net/findInPages';
import { mapData } from '#/net/response';

/** The current version of a feedback, or undefined if it was deleted. Only the list contains it. */
export const feedbackNow = ({ id, siteId, supervisorUserId = '', schoolId }: SupervisorResult) =>
  mapData(
    findInPages(
      (pageNum, pageSize) =>
        mapData(
          QMApi.getSupervisorIdeaPage({ pageNum, pageSize, siteId, supervisorUserId, schoolId }),
          ({ records, total }) => ({ data: records, count: total }),
        ),
      (listed) => listed.id === id,
    ),
    ([found]) => found,
  );
