/*
 * Shows the messages of one kind in a paged list, with a sheet of options for the whole kind. The
 * kind comes from the route and picks the title, the query and the texts. The unread filter lives
 * here as state: it becomes `msg_status`, which goes to `useMessages`, to the rows and on to the
 * detail screen, so that they agree on which list is meant. The actions for all messages pass
 * through `confirmForAll`, which stops at a list known to be empty and otherwise asks first.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { MessageActions } from '#/actions';
import { Header, IconButton, PageContainer, PagedList } from '#/components';
import { UNREAD } from '#/domain/messages';
import type { MessageItem } from '#/domain/records';
import { confirm, confirmRemoval } from '#/feedback/dialog';
import { dispatchWithSpinner, toast_info } from '#/feedback/toast';
import { kinds } from '#/flows/message/kinds';
import { t } from '#/i18n/t';
import { push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { MessageRow } from './MessageRow';
import { MsgOperationModal } from './MsgOperationModal';
import { useMessages } from './useMessages';

const texts = 'message:sub_page.msgContent';

/** The messages of one kind. */
export default function MessageContent({ route }: NativeStackScreenProps<Routes, 'msgContent'>) {
  const { noticeType } = route.params;
  const { name: title } = kinds[noticeType];
  const [onlyUnread, setOnlyUnread] = useState(false);
  const [options, setOptions] = useState(false);
  // `null` stands for no filter. Switching the filter changes this argument of `useMessages`, and
  // with it the rows shown.
  const msg_status = onlyUnread ? UNREAD : null;
  const { rows, pager } = useMessages(noticeType, msg_status);

  /** Asks for a confirmation, since the action affects all messages of the kind, also those that are filtered out. */
  const confirmForAll = (question: 'onReadAll' | 'onDeleteAll', run: () => void) => () => {
    // No rows prove that the kind is empty only when nothing is filtered, loading or failed. With
    // the filter on and 0 rows, read messages may still exist, so the question is asked.
    const isEmpty = !onlyUnread && !pager.busy && !pager.failed && rows.length === 0;
    if (isEmpty) return toast_info(t(`${texts}.onGetNoticeType.toast.${noticeType}`));
    // The sheet closes before the answer is known, so it stays closed after a cancel too. In the
    // empty case above it stays open.
    setOptions(false);
    const alert = `${texts}.${question}.alert` as const;
    const showConfirm = question === 'onDeleteAll' ? confirmRemoval : confirm;
    showConfirm(t(`${alert}.title`), t(`${alert}.content`, { title }), run, t(`${alert}.btn2`));
  };
  const onReadAll = confirmForAll('onReadAll', () =>
    dispatchWithSpinner(MessageActions.readAllMessagesByType({ msgType: noticeType })),
  );
  const onDeleteAll = confirmForAll('onDeleteAll', () =>
    dispatchWithSpinner(MessageActions.clearMessagesByType({ msgType: noticeType })),
  );
  const onEnterMsgDetail = (item: MessageItem) => push('msgDetail', { title, item, noticeType, msg_status });

  const empty = `${texts}.renderList.MessageList.getMsgEmptyTitle` as const;
  const qualifier = onlyUnread ? t(`${empty}.${noticeType === 'todo' ? 'unDeal' : 'unRead'}`) : '';
  return (
    <PageContainer>
      <Header title={title}>
        <IconButton icon="more" label="更多" hitSlop={12} onPress={() => setOptions(true)} />
      </Header>
      <PagedList
        inCard
        data={rows}
        pager={pager}
        keyExtractor={({ vernierId }) => vernierId}
        renderItem={({ item }) => (
          <MessageRow item={item} noticeType={noticeType} msg_status={msg_status} onPress={onEnterMsgDetail} />
        )}
        placeholder={t(`${empty}.switch.${noticeType}`, { onlyUnread: qualifier })}
        initialNumToRender={12}
        maxToRenderPerBatch={24}
        keepsPlace
      />
      <MsgOperationModal
        open={options}
        hide={() => setOptions(false)}
        noticeType={noticeType}
        onlyUnread={onlyUnread}
        onChangeUnread={setOnlyUnread}
        onReadAll={onReadAll}
        onDeleteAll={onDeleteAll}
      />
    </PageContainer>
  );
}
