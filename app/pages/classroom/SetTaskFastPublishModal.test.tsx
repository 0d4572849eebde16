/*
 * Opens the dialog for three coursewares and checks what publishing, extending and leaving for the
 * full settings do. Every test goes through `open`, which signs in, loads the course into the
 * store and renders the dialog on its own with mocked handlers. The tests then press by visible
 * text and read the outcome from the store, the requests that the school received or the handlers.
 */
import { render, screen, userEvent } from '@testing-library/react-native';
import { Provider } from 'react-redux';
import { HomeActions } from '#/actions';
import { LayerHost } from '#/components';
import type { Course } from '#/domain/records';
import { nodeOf } from '#/domain/tree';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import { startAs, waitForToast, waitUntil } from '../../../test/app';
import { school } from '../../../test/school';
import { SetTaskFastPublishModal } from './SetTaskFastPublishModal';

const DAY = 24 * 60 * 60 * 1000;
/**
 * Reads the store anew on each call, so polling with it in `waitUntil` notices when the node
 * changes.
 */
const courseware = (id: string) => readState(({ home }) => nodeOf(home.courseResources, id));

/** Opens the dialog for a courseware as the teacher of a running class. */
async function open(id: string) {
  const store = await startAs('13800000001');
  dispatch(HomeActions.setCourse({ id: 'math' } as Course));
  await dispatchAsync(HomeActions.getOpenCourse({ group_id: 'math', is_in_course: 1 }));
  await dispatchAsync(HomeActions.getGroupResources({ group_id: 'math' }));
  await dispatchAsync(HomeActions.getClassList({ group_id: 'math' }));
  // Read after the loads above, because the store of a fresh session has no running class to take
  // the ids from.
  const { class_ids = [] } = readState(({ home }) => home.liveClass);
  const node = courseware(id);
  // Stops with the id in the message; otherwise the dialog would be rendered without a node and
  // fail somewhere less obvious.
  if (!node) throw new Error(`There is no ${id}`);
  const handlers = { onClose: jest.fn(), onShowUpdate: jest.fn() };
  await render(
    <Provider store={store}>
      <LayerHost>
        <SetTaskFastPublishModal node={node} class_ids={class_ids} {...handlers} />
      </LayerHost>
    </Provider>,
  );
  const press = async (text: string) => userEvent.press(await screen.findByText(text));
  return { press, ...handlers };
}

test('the current courseware is published to the class for the selected time', async () => {
  const { press, onClose } = await open('math-quiz');
  await screen.findByText('即将发布【课堂练习】给当前上课班级的全体学生，持续时间');
  // The select shows the preselected 2 hours, so pressing that text opens the list, and the next
  // press picks from it.
  await press('2小时');
  await press('30分钟');
  await press('发布');
  await waitForToast('发布成功!');
  expect(onClose).toHaveBeenCalled();
  // The callback gives false until the store has the node as published, and then the node itself,
  // whose times are checked below.
  const { start_time = '', end_time = '' } = await waitUntil(
    () => courseware('math-quiz')?.published === 1 && courseware('math-quiz'),
  );
  expect(Date.parse(end_time) - Date.parse(start_time)).toBe(30 * 60_000);
  // The course's other class doesn't take part.
  const [published] = await school.requests('task/publish');
  expect(published?.body).toMatchObject({ assign_to_type: 2, assign_to_ids: 'math-1' });
});

test('a task that has ended can be extended, and keeps its start time', async () => {
  const start_time = new Date(Date.now() - 3 * DAY).toISOString();
  const ended = { published: 1, start_time, end_time: new Date(Date.now() - DAY).toISOString() };
  await startAs('13800000001');
  // The task must have ended before `open` loads the resources, since the dialog chooses between
  // publishing and extending by the node that it is given.
  await school.change('resources', 'math-film', ended);
  const { press } = await open('math-film');
  await screen.findByText('任务已截止，是否延长任务时间');
  await press('确定');
  await waitForToast('修改成功!');
  // A missing end time is parsed as NaN, which is not greater than the current time, so the wait
  // goes on until a real, later end arrives.
  const longer = await waitUntil(() => {
    const node = courseware('math-film');
    return Date.parse(node?.end_time ?? '') > Date.now() && node;
  });
  expect(longer.start_time).toBe(start_time);
});

test('the full settings open on their own screen, and nothing is published', async () => {
  const { press, onShowUpdate, onClose } = await open('math-note');
  await press('更改发布设置');
  // The link closes the dialog as well as opening the settings, so each handler must have run
  // exactly once.
  expect([onShowUpdate.mock.calls.length, onClose.mock.calls.length]).toEqual([1, 1]);
  expect(await school.requests('task/publish')).toEqual([]);
});
