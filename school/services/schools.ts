/*
 * Handles how people belong to schools, along with the lists of schools, departments, domains and
 * terms that the forms need. Somebody applies to a school, the application waits in
 * `school.applications`, and `admit` turns it into an entry in `school.places` and gives the
 * account its role. After that the person can set a department or leave. Requests about a person's
 * schools work only for the caller's own id or own places.
 */
import { randomUUID } from 'node:crypto';
import { EVENT } from '../eventCodes';
import { deliver } from '../events';
import { paths } from '../prefixes';
import { type Account, roleAtSchool, STANDARD } from '../records/accounts';
import { daysFromNow } from '../records/courses';
import { newEvent, operatorOf } from '../records/events';
import { departmentName, departments, domains, type Place, schoolOf, schools, terms } from '../records/schools';
import { refuse } from '../refusal';
import { ROLE } from '../rights';
import { person, type School } from '../school';
import { type Call, type Caller, on, open, service } from '../service';
import { anyText, number, optional, text } from '../shapes';

/** Schools as the platform lists them; some paths name the id twice. */
const listed = (entries: typeof schools) =>
  entries.map(({ id, schoolName, schoolCertify }) => ({ id, schoolId: id, schoolName, schoolCertify }));

/** The school that a request speaks of in its header. */
const needSchool = (id: string | undefined) => schoolOf(id) ?? refuse(400, '缺少参数 schoolId');

/**
 * Gives true or ends the request, which lets handlers chain their answer with `&&`.
 */
const needMe = ({ me }: Pick<Call, 'me'>, userId: string) => userId === me.id || refuse(403, '没有权限');
/**
 * Somebody else's place is answered like one that does not exist, with 404.
 */
const myPlace = ({ school, me }: Caller, id: unknown): Place =>
  school.places.find((place) => place.id === id && place.userId === me.id) ?? refuse(404, '没有加入该学校');

/**
 * Names are looked up at each reading, as a place stores only codes. One that comes from `admit`
 * has no department code until the person chooses a department.
 */
const placesOf = (school: School, userId: string) =>
  school.places
    .filter((place) => place.userId === userId)
    .map((place) => ({
      ...place,
      schoolName: schoolOf(place.schoolId)?.schoolName,
      departmentName: departmentName(place.departmentCode),
    }));

/** The school's office lets somebody in who has applied, and tells them. */
export function admit(school: School, account: Account) {
  // Takes the person's first pending application. Somebody who has applied to two schools needs
  // two calls, one for each.
  const application = school.applications.find(({ userId }) => userId === account.id) ?? refuse(404, '没有申请');
  const { schoolId, roleCode, loginName, applyTime } = application;
  school.applications = school.applications.filter((other) => other !== application);
  school.places.push({ id: randomUUID(), userId: account.id, schoolId, loginName });
  // Replaces the roles the account had with those for the role applied for, whereas the next line
  // sets a capacity only if there is none yet.
  account.departments = roleAtSchool(roleCode);
  account.capacity ??= STANDARD;
  const officer = person(school, 'm001');
  const content = {
    user_id: account.authorId,
    check_status: 1,
    apply_time: applyTime,
    school_name: schoolOf(schoolId)?.schoolName,
  };
  // The answer goes out in the officer's name, and with an empty `group_id`, since it belongs to
  // no course.
  const msgBody = { operator: operatorOf(officer, officer.nickname, ROLE.teacher), content };
  deliver(school, newEvent(school.events.length, { group_id: '', msgCode: EVENT.schoolAnswered, msgBody }), 'system');
}

export const schoolsService = service(paths.qmApi, 'qm', {
  'POST base/school/list': open({}, () => listed(schools)),
  'GET sysConfig/getWebCasUrl': open({}, () => listed(schools.filter(({ cas }) => cas))),
  'GET base/school/gainSchoolId': open({ schoolCertify: text }, ({ fields }) =>
    schools
      .filter(({ schoolCertify }) => schoolCertify === fields.schoolCertify)
      .map(({ schoolCertify, projectTitle }) => ({ schoolCertify, projectTitle })),
  ),
  'POST base/department/list': on({ schoolId: text }, ({ fields }) => needSchool(fields.schoolId) && departments),
  'POST base/domain/list': on({ status: number }, ({ header }) => needSchool(header('schoolId')) && domains),
  'POST base/term/list': on({ isVisual: number }, ({ header }) => needSchool(header('schoolId')) && terms()),

  'GET userSchool/queryUserSchoolInfo': on(
    { userId: text },
    (call) => needMe(call, call.fields.userId) && placesOf(call.school, call.me.id),
  ),
  'GET userSchool/queryUserApplyIngSchool': on(
    { userId: text },
    (call) =>
      needMe(call, call.fields.userId) &&
      call.school.applications
        .filter(({ userId }) => userId === call.me.id)
        .map((application) => ({ ...application, schoolName: schoolOf(application.schoolId)?.schoolName })),
  ),
  'GET user/roleStuAndTeaList': on({}, () => [
    { dicKey: 'JS004', dicValue: '教师' },
    { dicKey: 'JS005', dicValue: '学生' },
  ]),
  'POST userSchool/applyUserSchool': on(
    {
      document: text,
      picUrl: anyText,
      schoolId: text,
      userId: text,
      roleCode: anyText,
      loginName: anyText,
      domainCode: anyText,
    },
    (call) => {
      const { school, fields } = call;
      const { schoolId, userId, roleCode, loginName } = fields;
      needMe(call, userId);
      needSchool(schoolId);
      // Both lists count: a pending application blocks a second one to the same school just as a
      // place does, while other schools stay open to the person.
      const known = [...school.places, ...school.applications];
      if (known.some((place) => place.userId === userId && place.schoolId === schoolId)) {
        refuse(5100040, '您已加入或申请过该学校');
      }
      // Gives no access yet; it only waits here for `admit`.
      school.applications.push({ id: randomUUID(), userId, schoolId, roleCode, loginName, applyTime: daysFromNow(0) });
    },
  ),
  'POST userSchool/updateUserSchool': on(
    { id: text, userId: text, schoolId: text, loginName: optional(anyText), departmentCode: text },
    (call) => {
      const { id, departmentCode } = call.fields;
      // Tested before the place is touched, so an unknown code leaves the old department as it
      // was.
      if (!departmentName(departmentCode)) refuse(404, '没有该院系');
      myPlace(call, id).departmentCode = departmentCode;
    },
  ),
  'POST userSchool/deleteUserSchool': on({}, (call) => {
    // All ids are resolved before anything is removed, so a single id that is not the caller's
    // refuses the whole request and every place stays.
    const left = call.list.map((id) => myPlace(call, id));
    call.school.places = call.school.places.filter((place) => !left.includes(place));
    // Their roles end with their last place.
    if (!call.school.places.some(({ userId }) => userId === call.me.id)) call.me.departments = [];
  }),

  /** The assistants that a person may use; students have fewer. */
  'GET siteDynamicMenu/queryOneUserDynamicMenuList': on(
    { userId: text, type: number, outInType: number },
    ({ fields }) => [
      { menuCode: 'GN001', status: 1 },
      { menuCode: 'GN002', status: fields.type === 1 ? 1 : 0 },
    ],
  ),

  'POST oss/': on(
    {
      bizType: text,
      fileFormat: text,
      fileSize: number,
      filename: text,
      ismedia: number,
      mimetype: anyText,
      ossBucketName: text,
      ossEndpoint: text,
      ossUrl: text,
    },
    ({ school, fields: { filename, mimetype, ossUrl, ossEndpoint } }) => {
      const id = randomUUID();
      // Only the name, type and storage location are recorded, not the file's content. The new id
      // is the whole answer, and it is the key to this record.
      school.attachments.push({ id, filename, mimetype, ossUrl, ossEndpoint });
      return id;
    },
  ),
});
