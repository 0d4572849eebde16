import { AuthActions } from '#/actions';
import { getDomainList, getTermList, queryUserSchoolInfo } from '#/flows/userCalls';
import { useChoice } from '#/parts/choice/useChoice';
import { dispatchAsync } from '#/session/session';

/** Whose schools they are is not known before the user is. */
async function schoolsOf({ userId }: { userId?: string }) {
  if (userId) return queryUserSchoolInfo({ userId });
  const user = await dispatchAsync(AuthActions.getUserInfo());
  return user?.success && user.data.userId ? queryUserSchoolInfo({ userId: user.data.userId }) : undefined;
}

/** Where a course belongs: one of the user's schools, and a stage and a term of it. */
export function useCoursePlace(userId?: string) {
  const school = useChoice(schoolsOf, { userId }, ({ schoolName, schoolId }) => ({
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
