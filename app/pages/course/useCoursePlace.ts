import { AuthActions } from '#/actions';
import { getDomainList, getTermList, queryUserSchoolInfo } from '#/flows/schools';
import { useChoice } from '#/parts/choice/useChoice';
import { dispatchAsync } from '#/session/session';

/** Loads the user first if their id is not known yet. */
async function loadSchools({ userId }: { userId?: string }) {
  if (userId) return queryUserSchoolInfo({ userId });
  const user = await dispatchAsync(AuthActions.getUserInfo());
  return user?.success && user.data.userId ? queryUserSchoolInfo({ userId: user.data.userId }) : undefined;
}

/** The choice of one of the user's schools for a course, and of a stage and a term of that school. */
export function useCoursePlace(userId?: string) {
  const school = useChoice(loadSchools, { userId }, ({ schoolName, schoolId }) => ({
    label: schoolName,
    value: schoolId,
  }));
  const ofSchool = school.value ? { schoolId: school.value } : undefined;
  const domain = useChoice(getDomainList, ofSchool, ({ domainName, domainCode }) => ({
    label: domainName,
    value: domainCode,
  }));
  const term = useChoice(getTermList, ofSchool, ({ termName, termCode }) => ({ label: termName, value: termCode }));
  return { school, domain, term };
}
