import { useState } from 'react';
import { useLoaded } from '#/components';
import { realSchools } from '#/domain/school';
import { getDomainList, getTermList, queryUserSchoolInfo } from '#/net/userCalls';

type Choice = { label: string; value: string };
const NONE: Choice[] = [];

const schoolsOf = async (userId: string) =>
  realSchools(await queryUserSchoolInfo(userId)).map(({ schoolName, schoolId }) => ({
    label: schoolName,
    value: schoolId,
  }));
const domainsOf = async (schoolId: string) =>
  (await getDomainList(schoolId)).map(({ domainName, domainCode }) => ({ label: domainName, value: domainCode }));
const termsOf = async (schoolId: string) =>
  (await getTermList(schoolId)).map(({ termName, termCode }) => ({ label: termName, value: termCode }));

/** What `owner` has to choose from. The first is chosen until the user picks another. */
function useChoice(owner: string, choicesOf: (owner: string) => Promise<Choice[]>) {
  const data = useLoaded(owner, choicesOf) ?? NONE;
  const [picked, setPicked] = useState<{ from: Choice[]; value: string }>();
  const value = picked?.from === data ? picked.value : (data[0]?.value ?? '');
  return { data, value, onValueChange: (next: string) => setPicked({ from: data, value: next }) };
}

/** Where a course belongs: one of the user's schools, and a stage and a term of it. */
export function useCoursePlace(userId = '') {
  const school = useChoice(userId, schoolsOf);
  const domain = useChoice(school.value, domainsOf);
  const term = useChoice(school.value, termsOf);
  return { school, domain, term };
}
