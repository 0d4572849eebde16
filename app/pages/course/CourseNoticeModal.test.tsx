/*
 * Renders the dialog on its own inside a `LayerHost` and drives it through its ref, recording both
 * callbacks in a single list so that their order can be checked as well.
 */
import { act, render, screen, userEvent } from '@testing-library/react-native';
import { createRef } from 'react';
import { LayerHost } from '#/components';
import { CourseNoticeModal, type CourseNoticeModalRef } from './CourseNoticeModal';

test('"我知道了" marks the announcements as read, "查看更多" does not', async () => {
  const modal = createRef<CourseNoticeModalRef>();
  const calls: unknown[] = [];
  await render(
    <LayerHost>
      <CourseNoticeModal ref={modal} onMoreNotice={() => calls.push('more')} onReadNotice={(ids) => calls.push(ids)} />
    </LayerHost>,
  );
  const notices = ['停课', '补课'].map((data, index) => ({
    id: `${index}`,
    msg_id: `message-${index}`,
    createdAt: '2026-12-30 16:42:08',
    content: { data },
  }));
  const user = userEvent.setup();
  // Both rounds use the same dialog, so this also proves that it can be shown again after closing.
  for (const button of ['查看更多', '我知道了']) {
    await act(() => modal.current?.show(notices));
    screen.getByText('停课');
    expect(screen.getAllByText('2026-12-30 16:42:08')).toHaveLength(2);
    await user.press(screen.getByText(button));
    expect(screen.queryByText('停课')).toBeNull();
  }
  // 查看更多 passes no ids; 我知道了 passes the message ids, not the announcement ids `0` and `1`.
  expect(calls).toEqual(['more', ['message-0', 'message-1']]);
});
