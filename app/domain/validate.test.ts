/*
 * Checks the messages for invalid fields, the patterns for names, e-mail addresses and phone
 * numbers, and the clean-up of typed codes. The first table calls the validators while it is being
 * built, so its rows hold finished messages, with undefined for valid input. The other tables pass
 * raw text to the function under test.
 */
import * as validate from './validate';

const { idCard, newPassWord, noSpace, oldPassWord, passWord, passWordSame, readingPassword, userName } = validate;
/**
 * One message for three failures: too short, too long, or too few kinds of characters.
 */
const weak = '密码长度8-18，由3种及以上字符类型（大写字母/小写字母/数字/特殊字符）组成';

// The order of the checks decides the message. Three spaces count as entered for `passWord`, which
// then refuses the spaces, while `idCard` trims first and finds nothing. "Abc123_" has four kinds
// but 7 characters, and twelve more make 19, just over 18; "abcd1234" is long enough but has two
// kinds.
test.each<[string | undefined, string | undefined]>([
  [passWord('undefined'), '请输入密码'],
  [passWord(undefined, '旧密码'), '请输入旧密码'],
  [passWord('   '), '密码禁止输入空格'],
  [passWord('abc'), undefined],
  [userName(''), '请输入手机号/邮箱'],
  [idCard('   '), '请输入账号'],
  [idCard(' t001'), '账号禁止输入空格'],
  [noSpace('a\u3000b', '手机号'), '手机号禁止输入空格'],
  [noSpace(''), undefined],
  [oldPassWord('12345'), '密码长度为6-20位'],
  [oldPassWord('1'.repeat(21)), '密码长度为6-20位'],
  [oldPassWord('123456'), undefined],
  [oldPassWord('1'.repeat(20)), undefined],
  [passWordSame('', ''), '请输入密码'],
  [passWordSame('abc', 'abd', '新密码'), '新密码与首次输入的不一致'],
  [passWordSame('abc', 'abc'), undefined],
  [validate.code(''), '请输入手机验证码'],
  [validate.code('12345'), '验证码不正确'],
  [validate.code('12345a'), '验证码不正确'],
  [validate.code('1234567'), '验证码不正确'],
  [validate.code('012345'), undefined],
  [newPassWord('abcd efg'), '密码禁止输入空格'],
  [newPassWord('Abcd12中文'), '密码中不能包括中文字符'],
  [newPassWord('abcd1234'), weak],
  [newPassWord('Abc123_'), weak],
  [newPassWord(`Abc123_${'x'.repeat(12)}`), weak],
  [newPassWord('Abcd1234'), undefined],
  [newPassWord('abc_1234'), undefined],
  [readingPassword('12 45'), '阅读密码不能小于6个字符'],
  [readingPassword('1'.repeat(21)), '阅读密码不能超过20个字符'],
  [readingPassword('1234 678'), '禁止输入空格'],
  [readingPassword('123456'), undefined],
])('validation message: %s', (said, expected) => expect(said).toBe(expected));

const { verifyNameIsEmail, verifyNameIsMobile, verifyNameIsSpecial } = validate;

// The part after the @ needs no dot, but a dot must be followed by something.
test.each([
  ['a.b@school', true],
  ['o’neill@school.edu', true],
  ["o'neill@school.edu", false],
  ['a@school.', false],
  ['a@b@school', false],
  [' a@school', false],
])('%s as an e-mail address: %s', (text, expected) => expect(verifyNameIsEmail(text)).toBe(expected));

// Eleven digits, of which the first is 1 and the second 3 to 9.
test.each([
  ['13000000000', true],
  ['12000000000', false],
  ['1300000000', false],
  ['130 0000000', false],
])('%s as a phone number: %s', (text, expected) => expect(verifyNameIsMobile(text)).toBe(expected));

// NFKC turns full-width digits, letters and "＠" into plain ones. The direction marks in the last
// row aren't whitespace to `\s`, so they are removed by their own ranges.
test.each([
  [' 100004 ', '100004'],
  ['\u3000１００００４', '100004'],
  ['ｓ００２＠school', 's002@school'],
  ['138 0000 0011', '13800000011'],
  ['\u202D138 0000 0011\u202C', '13800000011'],
])('the code "%s" is sent as %s', (typed, sent) => expect(validate.normalizeCode(typed)).toBe(sent));

// Whitespace goes first: with the line break gone, the pattern can match from the course name
// through the label. NFKC has also made the full-width colon a plain one by then.
test.each([
  ['100 001', '100001'],
  ['课程编号：100001', '100001'],
  ['高等数学\n课程编号: 100001\n', '100001'],
  ['编号 100001', '100001'],
])('the course number in "%s" is %s', (typed, sent) => expect(validate.normalizeCourseNumber(typed)).toBe(sent));

// The slash passes only if the old name had one, and "?" fails because "作业/测练" has none. The
// full-width colon isn't a special character. `toEqual` is needed here, as `toBe` wouldn't apply
// the `stringContaining` matchers.
test.each([
  ['作业/测练一', '作业/测练', undefined],
  ['作业/测练：极限', '作业/测练', undefined],
  ['作业/测练?', '作业/测练', expect.stringContaining('不能包含')],
  ['作业/测练', '练习', expect.stringContaining('不能包含')],
  ['作业/测练', undefined, expect.stringContaining('不能包含')],
])('the name "%s" in place of "%s": %s', (name, before, problem) =>
  expect(validate.nameProblem(name, { subject: '资源名称', max: 255 }, before)).toEqual(problem),
);

test('a file name may hold dots and dashes, but none of the special characters', () => {
  expect(verifyNameIsSpecial('week-1_plan.docx')).toBe(false);
  expect([...'\\|/:*?"<>'].filter((character) => verifyNameIsSpecial(`a${character}b`))).toHaveLength(9);
});
