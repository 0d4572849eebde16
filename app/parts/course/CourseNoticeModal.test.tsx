/*
 * Checks the course notice dialog through its ref: it is opened with two notices, closed by each
 * of its buttons in turn, and what its callbacks receive is collected in one list.
 */
import { act, render, screen, userEvent } from '@testing-library/react-native';
import { createRef } from 'react';
import { LayerHost } from '#/components';
import { CourseNoticeModal, type CourseNoticeModalRef } from './CourseNoticeModal';

test('tells what was read; who wants to see more has read nothing yet', async () => {
  const modal = createRef<CourseNoticeModalRef>();
  const heard: unknown[] = [];
  await render(
    <LayerHost>
      <CourseNoticeModal ref={modal} onMoreNotice={() => heard.push('more')} onReadNotice={(ids) => heard.push(ids)} />
    </LayerHost>,
  );
  const notices = ['停课', '补课'].map((data, place) => ({
    id: `${place}`,
    msg_id: `message-${place}`,
    createdAt: '2026-12-30 16:42:08',
    content: { data },
  }));
  const user = userEvent.setup();
  // Each button closes the dialog, so every round opens it again with the same notices; the order
  // of the buttons decides what `heard` holds.
  for (const button of ['查看更多', '我知道了']) {
    await act(() => modal.current?.show(notices));
    screen.getByText('停课');
    expect(screen.getAllByText('2026-12-30 16:42:08')).toHaveLength(2);
    await user.press(screen.getByText(button));
    expect(screen.queryByText('停课')).toBeNull();
  }
  expect(heard).toEqual(['more', ['message-0', 'message-1']]);
});
