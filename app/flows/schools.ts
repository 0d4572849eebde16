import { realSchools } from '#/domain/school';
import { QMApi } from '#/net/api';
import { mapData } from '#/net/response';

type OfSchool = { schoolId: string };
export const getDomainList = ({ schoolId }: OfSchool) => QMApi.getDomainList({ status: 1 }, { schoolId });

/** The latest term comes first. */
export const getTermList = ({ schoolId }: OfSchool) =>
  mapData(QMApi.getTermList({ isVisual: 1 }, { schoolId }), (terms) =>
    [...terms].sort((a, b) => b.termSort - a.termSort),
  );

/** What the school calls its teaching platform; empty when it has no name of its own. */
export const getPlatformTitle = ({ schoolCertify }: { schoolCertify: string }) =>
  mapData(
    QMApi.gainSchoolId({ schoolCertify }),
    (titles) => titles.find((entry) => entry.schoolCertify === schoolCertify)?.projectTitle ?? '',
  );

/** The schools to which a user belongs. */
export const queryUserSchoolInfo = ({ userId }: { userId: string }) =>
  mapData(QMApi.queryUserSchoolInfo({ userId }), realSchools);
