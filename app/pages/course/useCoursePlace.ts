import { useEffect, useState } from 'react';
import { getDomainList, getTermList, queryUserSchoolInfo } from '#/net/userCalls';

/** The platform's school for people who have none. */
const NO_SCHOOL = '自由用户';

const schoolsOf = async (userId: string) =>
  (await queryUserSchoolInfo(userId))
    .filter(({ schoolName }) => schoolName !== NO_SCHOOL)
    .map(({ schoolName, schoolId }) => ({ label: schoolName, value: schoolId }));
const domainsOf = async (schoolId: string) =>
  (await getDomainList(schoolId)).map(({ domainName, domainCode }) => ({ label: domainName, value: domainCode }));
const termsOf = async (schoolId: string) =>
  (await getTermList(schoolId)).map(({ termName, termCode }) => ({ label: termName, value: termCode }));

/** What `owner` has to choose from. The first is chosen; another owner starts over, with nothing of the one before. */
function useChoice(owner: string, choicesOf: typeof schoolsOf) {
  const [data, setData] = useState<Awaited<ReturnType<typeof choicesOf>>>([]);
  const [value, onValueChange] = useState('');
  useEffect(() => {
    if (!owner) return;
    let wanted = true;
    void choicesOf(owner).then((choices) => {
      if (!wanted) return;
      setData(choices);
      onValueChange(choices[0]?.value ?? '');
    });
    return () => {
      wanted = false;
      setData([]);
      onValueChange('');
    };
  }, [owner, choicesOf]);
  return { data, value, onValueChange };
}

/** Where a course belongs: one of the user's schools, and a stage and a term of it. */
export function useCoursePlace(userId = '') {
  const school = useChoice(userId, schoolsOf);
  const domain = useChoice(school.value, domainsOf);
  const term = useChoice(school.value, termsOf);
  return { school, domain, term };
}
