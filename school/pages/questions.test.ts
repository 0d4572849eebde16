import { openSchool } from '../openSchool';
import { answered, answering } from './questions';

/** A new school, and whether one of its pages shows somebody the questions of a set. */
function open(id: string, nickname?: string) {
  const school = openSchool();
  const me = school.accounts.find((account) => account.nickname === nickname);
  const node = school.resources.find((resource) => resource.id === id);
  if (!node) throw new Error('no such question set');
  const shows = async (page: typeof answered) => String(await page(school, node, { me })).includes('说明什么是极限');
  return { school, shows };
}

test.each([
  ['王老师', true],
  ['周督导', true],
  ['陈小明', false],
  ['赵同学', false],
  [undefined, false],
])('whether the questions of a task that has not started show: to %s %s', async (nickname, isShown) => {
  const { shows } = open('math-exam', nickname);
  expect(await shows(answered)).toBe(isShown);
  expect(await shows(answering)).toBe(false);
});

test.each([
  ['王老师', true, true],
  ['周督导', true, true],
  ['陈小明', true, false],
  ['赵同学', false, false],
  [undefined, false, false],
])('whether questions without a task show: to %s in class %s, afterwards %s', async (nickname, inClass, afterwards) => {
  const { school, shows } = open('math-quiz', nickname);
  for (const isShown of [inClass, afterwards]) {
    expect([await shows(answered), await shows(answering)]).toEqual([isShown, isShown]);
    school.liveClasses = [];
  }
});
