import { useState } from 'react';
import { AuthActions } from '#/actions';
import { useAnswer } from '#/components';
import type { Answer } from '#/net/answer';
import { getDomainList, getTermList, queryUserSchoolInfo } from '#/net/userCalls';
import { ask } from '#/session/session';

type Choice = { label: string; value: string };
const NONE: never[] = [];

/** What there is to choose from. The first is chosen until the user picks another. */
function useChoice<Fields, Entry>(
  ask: (fields: Fields) => Promise<Answer<Entry[]>>,
  fields: Fields | undefined,
  choiceOf: (entry: Entry) => Choice,
) {
  const { data: entries = NONE, busy, failed, refresh } = useAnswer(ask, fields);
  const data = entries.map(choiceOf);
  const [picked, setPicked] = useState<{ from: Entry[]; value: string }>();
  const value = picked?.from === entries ? picked.value : (data[0]?.value ?? '');
  return {
    data,
    value,
    busy,
    failed,
    refresh,
    onValueChange: (next: string) => setPicked({ from: entries, value: next }),
  };
}

/** Whose schools they are is not known before the user is. */
async function schoolsOf({ userId }: { userId?: string }) {
  if (userId) return queryUserSchoolInfo({ userId });
  const user = await ask(AuthActions.getUserInfo());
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
