import { useEffect, useState } from 'react';
import type { Domain, SchoolPlace, Term } from '#/domain/school';
import { getDomainList, getTermList, queryUserSchoolInfo } from '#/net/userCalls';

/** The platform's school for people who have none. */
const NO_SCHOOL = '自由用户';

/** Where a course belongs: one of the user's schools, a stage and a term of it. The first of each is chosen. */
export function useCoursePlace(userId = '') {
  const [schoolList, setSchoolList] = useState<SchoolPlace[]>([]);
  const [domainList, setDomainList] = useState<Domain[]>([]);
  const [termList, setTermList] = useState<Term[]>([]);
  const [schoolId, setSchoolId] = useState('');
  const [domainCode, setDomainCode] = useState('');
  const [termCode, setTermCode] = useState('');

  useEffect(() => {
    if (!userId) return;
    void queryUserSchoolInfo(userId).then((places) => {
      const schools = places.filter(({ schoolName }) => schoolName !== NO_SCHOOL);
      if (!schools[0]) return;
      setSchoolList(schools);
      setSchoolId(schools[0].schoolId);
    });
  }, [userId]);

  useEffect(() => {
    if (!schoolId) return;
    // The answers for a school that was chosen before may come last.
    let chosen = true;
    void getTermList(schoolId).then((terms) => {
      if (!chosen || !terms[0]) return;
      setTermList(terms);
      setTermCode(terms[0].termCode);
    });
    void getDomainList(schoolId).then((domains) => {
      if (!chosen || !domains[0]) return;
      setDomainList(domains);
      setDomainCode(domains[0].domainCode);
    });
    return () => {
      chosen = false;
    };
  }, [schoolId]);

  return {
    place: { schoolId, domainCode, termCode },
    schools: schoolList.map((school) => ({ label: school.schoolName, value: school.schoolId })),
    domains: domainList.map((domain) => ({ label: domain.domainName, value: domain.domainCode })),
    terms: termList.map((term) => ({ label: term.termName, value: term.termCode })),
    setSchoolId,
    setDomainCode,
    setTermCode,
  };
}
