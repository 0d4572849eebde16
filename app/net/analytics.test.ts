/*
 * Checks how opened pages and presses turn into learning-record reports, and that these reports
 * stay silent for the user. The table calls transRoute directly on hand-made navigation states,
 * with no app running. The later tests sign in first, then send reports through the app or
 * buriedPoint and read the shared state for a toast.
 */
import { waitFor } from '@testing-library/react-native';
import type { Course, DocumentNode, ResourceNode, Subgroup } from '#/domain/records';
import { course_card_point, course_task_point, mine_exit_school_point } from '#/domain/trackingPoints';
import { readState, session } from '#/session/session';
import { openApp, startAs, waitForIdle } from '../../test/app';
import { school } from '../../test/school';
import { buriedPoint, toBuriedPoint, toLrsDefinitionName, transRoute } from './analytics';
import type { Context } from './referer';

const group = { id: 'math' } as Course;
const subgroup = { id: 'g1', subgroup_schemas_id: 's1' } as Subgroup;
const document = [{ id: 'd' } as DocumentNode];
/**
 * The type decides the label in the id: 6 gives `document` and adds the mimetype to the resource,
 * while 10 has no label of its own and falls back to `button`.
 */
const node = (type: number) => ({ id: 'n', quote_id: 'q', type, mimetype: 'text/plain' }) as ResourceNode;
const page = (title?: string, point?: object) => ({ name: 'page', key: 'page-1', params: { title, point } });
/**
 * transRoute drops the first route as the tabs. Without this entry the path 高等数学/任务 would shrink
 * to 任务.
 */
const root = page();

// The rows fix which id wins: an open resource first, then the entry point, then the route key.
// The sub-group row has a point too, yet reports `subgroup-resource/n`.
test.each<[string, ReturnType<typeof page>[], Context, object | undefined]>([
  [
    'a page by its titles',
    [page('高等数学'), page('任务')],
    { group },
    { id: 'page-1', path: '高等数学/任务', type: 'button', name: '任务', root: 'mycourse/math' },
  ],
  ['a page without a title not at all', [page('高等数学'), page(' ')], { group }, undefined],
  [
    'a page opened from a known entry by that entry',
    [page('任务', course_task_point())],
    {},
    { id: 'group.mainsider.task', path: '我的课程/任务', type: 'mainsider', name: '任务', root: 'other' },
  ],
  [
    'an open file by its own id',
    [page('a.txt')],
    { group, node: node(6) },
    { id: 'group-resource-document-n', type: 'document', resource: { id: 'n', quote_id: 'q', mimetype: 'text/plain' } },
  ],
  [
    'an open file of a sub-group by its own id',
    [page('a', course_task_point())],
    { group, subgroup, node: node(2) },
    { id: 'subgroup-resource/n', resource: { id: 'n', quote_id: 'q' }, root: 'mycourse/math/subgroup/s1/g1' },
  ],
  [
    'an open document by its own id',
    [page('a')],
    { document, node: node(10) },
    { id: 'ta_mycourse_resource.button-n', root: 'mynote' },
  ],
])('reports %s', (_, pages, context, report) => {
  const reported = transRoute({ name: 'page', key: 'page-1' }, { routes: [root, ...pages] as never }, context);
  // toMatchObject compares just the fields a row names, so rows can leave out those they are not
  // about.
  if (report) expect(reported).toMatchObject(report);
  else expect(reported).toBeUndefined();
});

test('the names of reports carry the label of their type', () => {
  expect(toLrsDefinitionName('button', '签到')).toBe('按钮-签到');
  // `tabs` has no label in the table of kinds, so the name stays without a prefix.
  expect(toLrsDefinitionName('tabs', '签到')).toBe('签到');
  expect(mine_exit_school_point('示范大学', '7').definition.extensions_directory).toBe(
    '个人中心/$示范大学/退出学校(7)',
  );
});

test('opened tabs and presses are reported, and a failed report shows no toast', async () => {
  await startAs('13800000001');
  const { screen, user } = await openApp();
  await screen.findByLabelText('我的');
  await school.fail('buriedPoint', { status: 502, body: '<html>' });
  for (const name of ['我的', '我的', '首页']) await user.press(screen.getByLabelText(name));
  // The route is taken at the call, so this must follow the press on 首页 for the report to carry
  // `Home`.
  toBuriedPoint(course_card_point('math', '高等数学'), { group });
  await waitFor(async () => {
    const reports = (await school.requests('buriedPoint')).map(({ body }) => (body as { object: object }).object);
    // Each is a request of its own, so they may arrive in another order.
    expect(reports).toHaveLength(5);
    // arrayContaining lets further reports pass, which is why the exact count is checked
    // separately.
    expect(reports).toEqual(
      expect.arrayContaining([
        expect.objectContaining({
          contextRoute: 'Home',
          id: 'app-home',
          resHomeSubtypes: 'home',
          client_type: 'android',
        }),
        expect.objectContaining({ contextRoute: 'Mine', id: 'app-mine' }),
        {
          contextRoute: 'Home',
          id: 'group_card.math',
          definition: {
            extensions_type: 'button',
            extensions_title: '我的课程',
            extensions_directory: '我的课程/高等数学',
            name: '按钮-我的课程',
          },
          resHomeSubtypes: 'mycourse/math',
          client_type: 'android',
        },
      ]),
    );
  });
  expect(readState(({ home }) => home.remindSetting.content)).toBe('');
});

test('a school without an analytics service gets no reports', async () => {
  await startAs('13800000001');
  const { lrsApi: _, ...others } = session.school_api;
  session.school_api = others;
  // A report is passed in because buriedPoint also returns early without one, which would hide the
  // effect of the missing `lrsApi`.
  buriedPoint({ name: 'Home' }, { id: 'app-home' });
  await waitForIdle();
  expect(readState(({ home }) => home.remindSetting.content)).toBe('');
});
