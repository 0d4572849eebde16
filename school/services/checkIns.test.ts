/*
 * Plays through check-ins as a teacher and students would, by sending requests to the services on
 * a freshly opened school. The results are read back through the attendance list of the student,
 * so both the marking and the later reckoning are tested. Within a test the requests build on each
 * other and their order matters.
 */
import { openSchool } from '../openSchool';
import { requestsTo } from '../testRequests';
import { attendanceService } from './attendance';
import { checkInService } from './checkIns';
import { classService } from './classes';

const [TEACHER, MING, HONG, NEW] = ['1001', '1004', '1005', '1006'] as const;
const [ABSENT, LATE] = [2, 3];
const ask = requestsTo([attendanceService, checkInService, classService]);
const ofCheckIn = { group_id: 'math', course_id: 'class-1', register_id: 'register-1' };
/**
 * The request for checking in by a tap, which works for registers opened with sign_in_type 2.
 */
const tap = { group_id: 'math', course_id: 'class-1', check_type: 7 };

/** What became of somebody in the check-in. */
const outcome = (school: ReturnType<typeof openSchool>, who: string) =>
  (ask(school, who, 'GET register/student', { group_id: 'math' }) as { register_id: string; status: number }[]).find(
    ({ register_id }) => register_id === 'register-1',
  )?.status;

// Ming checks in, Hong doesn't, and the new student joins after the close.
test('a check-in counts for those who were asked, whatever class they are in later', () => {
  const school = openSchool();
  ask(school, TEACHER, 'POST register/open', { ...ofCheckIn, sign_in_type: 2 });
  ask(school, MING, 'POST register/one_click/check_in', tap);
  ask(school, TEACHER, 'POST register/close', ofCheckIn);
  // Put straight into the records, after the register has noted whom it asked.
  school.members.push({ group_id: 'math', user_id: NEW, role: 1, class_id: 'math-1' });
  ask(school, TEACHER, 'POST group/member/to_class', { group_id: 'math', to_class_id: 'math-2', user_ids: [MING] });
  // Ming's 1 survives the move to math-2, Hong is absent with 2, and the new student wasn't asked,
  // so there is no outcome.
  expect([MING, HONG, NEW].map((who) => outcome(school, who))).toEqual([1, 2, undefined]);

  // Open again, it also lets those in who have joined since, and what is known goes on counting.
  ask(school, TEACHER, 'POST register/open', { ...ofCheckIn, sign_in_type: 2 });
  ask(school, NEW, 'POST register/one_click/check_in', tap);
  // The register is still running here; it is listed because it was opened again.
  expect([MING, HONG, NEW].map((who) => outcome(school, who))).toEqual([1, 2, 1]);
});

test("a student who checks in doesn't undo what the teacher has noted, unless it is an absence", () => {
  const school = openSchool();
  ask(school, TEACHER, 'POST register/open', { ...ofCheckIn, sign_in_type: 2 });
  const note = (status: number) =>
    ask(school, TEACHER, 'POST register/status/change', { ...ofCheckIn, register_user_id: MING, status });
  note(LATE);
  // A refusal comes back as its message, so it can be compared like an answer.
  expect(ask(school, MING, 'POST register/one_click/check_in', tap)).toBe("You've already register");
  note(ABSENT);
  // Undefined is the answer to a check-in that was accepted: the absence has been replaced.
  expect(ask(school, MING, 'POST register/one_click/check_in', tap)).toBeUndefined();
  ask(school, TEACHER, 'POST register/close', ofCheckIn);
  expect(outcome(school, MING)).toBe(1);
});
