import { openSchool } from '../openSchool';
import { answered, answering } from './questions';

test.each([
  ['王老师', true],
  ['周督导', true],
  ['陈小明', false],
  ['赵同学', false],
  [undefined, false],
])('whether the questions of a task that has not started show: to %s %s', async (nickname, isShown) => {
  const school = openSchool();
  const me = school.accounts.find((account) => account.nickname === nickname);
  const node = school.resources.find(({ id }) => id === 'math-exam');
  if (!node) throw new Error('no such question set');
  const shows = async (page: typeof answered) => String(await page(school, node, { me })).includes('说明什么是极限');
  expect(await shows(answered)).toBe(isShown);
  expect(await shows(answering)).toBe(false);
});
