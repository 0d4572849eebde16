/*
 * Checks how the roles in a user's record become spaces, which of these are offered as a choice,
 * and when a user counts as a student only. The steps are tested apart: `manageSpaces` gets
 * handwritten spaces instead of the result of `getIdentityList`.
 */
import { getIdentityList, isRealStudent, manageSpaces } from './identity';

const science = { domainName: '理学', roleCode: 'JS005' };
const quality = { domainName: '工学', roleCode: 'JS007' };

test('roles at a school and on the platform become spaces', () => {
  // The role with level 0 is filtered out, but one without a level passes. The code `other` has no
  // entry in `MANAGEMENT`, so it gets the general title and sort 8.
  const spaces = getIdentityList({
    platformUserRoleInfos: [{ roleName: '平台管理员' }],
    schoolRoleInfos: [
      {
        schoolId: '1',
        schoolInfo: { schoolName: '示范大学' },
        departmentName: '数学学院',
        roleDepartmentList: [science, quality],
        userRoleInfos: [
          { roleLevel: 0, roleCode: 'XXGLY001' },
          { roleCode: 'JWGLY001', roleName: '教务员', roleDomainScopeName: '理学', roleScopeName: '数学学院' },
          { roleLevel: 2, roleCode: 'other' },
        ],
      },
      { roleDepartmentList: [{ roleCode: 'JS008' }] },
    ],
  });
  const school = { schoolId: '1', schoolName: '示范大学' };
  // JS005 opens no space, yet its domain is collected before JS007 is reached, hence 理学、工学.
  expect(spaces).toEqual([
    { type: 'manager', role: '平台管理员', title: '平台管理空间', sort: 2 },
    {
      type: 'supervision',
      role: '督导',
      title: '督导空间',
      sort: 3,
      ...school,
      departmentName: '数学学院',
      domainName: '理学、工学',
    },
    { type: 'manager', role: '教务员', title: '教务管理空间', sort: 6, ...school, roleSpace: '理学 | 数学学院' },
    { type: 'manager', role: '', title: '管理空间', sort: 8, ...school, roleSpace: '' },
    expect.objectContaining({ type: 'review', schoolId: '', schoolName: 'xxx学校', domainName: '' }),
  ]);
});

test('the choice of spaces starts with teaching and has each role once', () => {
  const review = { type: 'review', role: '评审', title: '评审空间', sort: 4 } as const;
  const supervision = { type: 'supervision', role: '督导', title: '督导空间', sort: 3 } as const;
  const here = { ...supervision, schoolId: '1' };
  const chosenFrom = manageSpaces([review, here, { ...supervision, schoolId: '2' }]);
  expect(chosenFrom.map(({ role }) => role)).toEqual(['教师学生', '督导', '评审']);
  // Of two spaces with one role the first is kept, as the same object.
  expect(chosenFrom[1]).toBe(here);
  expect(manageSpaces([])).toEqual([]);
});

// `every` holds for an empty list, so the length check is what makes the first case false.
test.each([
  ['somebody without a school', [], false],
  ['a student', [{ roleDepartmentList: [science] }], true],
  ['a student who supervises elsewhere', [{ roleDepartmentList: [science] }, { roleDepartmentList: [quality] }], false],
])('%s: a real student has no other role at any school', (_, schoolRoleInfos, expected) =>
  expect(isRealStudent({ schoolRoleInfos })).toBe(expected),
);
