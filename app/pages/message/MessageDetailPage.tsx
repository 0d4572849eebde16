/*
 * Shows one message in full and offers the actions that its `msgCode` and status allow. The
 * message arrives as a route parameter, but its entry in the store takes precedence, so a status
 * changed by an action shows up here. Opening an unread message marks it as read, except for a
 * to-do. Replies run through `ReplyButtons`, which calls `onDecided` after a success, while links
 * and deletion run through `useSubmit`.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { MessageActions } from '#/actions';
import { colors } from '#/assets/theme';
import { BUTTON_SIZE, Button, Desc, Header, HeaderText, PageContainer, useSubmit } from '#/components';
import { formatDate } from '#/domain/dates';
import { READ, UNREAD } from '#/domain/messages';
import { EventCode } from '#/domain/records';
import { withSpinner } from '#/feedback/toast';
import { kinds } from '#/flows/message/kinds';
import { t } from '#/i18n/t';
import { currentScreen } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { dispatch } from '#/session/session';
import type { RootState } from '#/state';
import { MessageText } from './MessageText';
import { awaitsReply, ReplyButtons } from './ReplyButtons';
import { deleteMessage, enterAppraise, enterGroup, enterMemberAdd, enterTask, leadsToCourse } from './targets';

const texts = 'message:sub_page.msgDetail';
/**
 * Typed as `number[]` so that `includes` accepts any message code, not just these two.
 */
const TASK_CODES: number[] = [EventCode.taskPublished, EventCode.taskChanged];

/** One message with all its actions. */
export default function MessageDetailPage({ route }: NativeStackScreenProps<Routes, 'msgDetail'>) {
  // `msg_status` is the filter of the list the user came from. With `UNREAD`, an absent entry
  // counts as answered; with `null`, absence proves nothing and the item's own status decides.
  const { title, item: initial, noticeType, msg_status } = route.params;
  const listed = useSelector(({ message }: RootState) =>
    message[kinds[noticeType].list].find(({ id }) => id === initial.id),
  );
  // Keeps the last state, since a list of unread messages drops this one once it is answered.
  const [item, setItem] = useState(listed ?? initial);
  // Setting state during render makes React render again at once with the new item, without
  // showing the old one. The comparison ends the loop: after the update both are the same object.
  // When `listed` is undefined, nothing is set and the last known item stays.
  if (listed && listed !== item) setItem(listed);
  const { id, msgCode, status } = item;
  /** Accepted or refused, here or on another device. */
  const isAnswered = msg_status === UNREAD && !listed;
  // Passed as an initializer, so it runs for the first render and the result is kept. A reply
  // takes time, and by then `currentScreen()` could name another screen; `onDecided` must close
  // this one.
  const [screen] = useState(currentScreen);

  // A to-do stays unread until it is answered.
  const marksAsRead = status === UNREAD && noticeType !== 'todo';
  // Depends on two plain values, not on `item`, so a new object with the same id and status sends
  // nothing. Once the store holds `READ`, `marksAsRead` turns false and the effect has no more to
  // do.
  useEffect(() => {
    if (marksAsRead) dispatch(MessageActions.updateMsgStatus({ message_id: id, status: READ }));
  }, [marksAsRead, id]);

  // After a merge request is decided the screen stays open; for other requests it closes.
  const onDecided = () => {
    if (msgCode !== EventCode.mergeRequest) screen.close();
  };
  // Two separate submits, so that a running deletion doesn't show the link button as busy, or the
  // reverse.
  const deleting = useSubmit();
  const opening = useSubmit();
  const button = { size: BUTTON_SIZE.TALL, style: styles.button };
  /** The props of the button that opens what the message is about; there is at most one. */
  const linkButton = (enter: typeof enterTask) => ({
    ...button,
    busy: opening.busy,
    onPress: () => opening.submit(() => enter(item)),
  });
  return (
    <PageContainer>
      <Header title={title}>
        <HeaderText
          text={t(`${texts}.renderHeader.btn`)}
          color={colors.RED}
          busy={deleting.busy}
          onPress={() => deleteMessage('msgDetail', item, noticeType, deleting.submit, currentScreen().close)}
        />
      </Header>
      <MessageText
        time={formatDate(item.createAt, 'YYYY-MM-DD HH:mm:ss')}
        title={item.title}
        onPressTitle={leadsToCourse(noticeType, item) ? () => void withSpinner(() => enterGroup(item)) : undefined}
        text={item.content}
      >
        <Desc text={item.remind} style={styles.remind} />
        {TASK_CODES.includes(msgCode) && <Button text={t(`${texts}.renderContent.btn1`)} {...linkButton(enterTask)} />}
        {!isAnswered && awaitsReply(item) && (
          <ReplyButtons item={item} msg_status={msg_status} onDecided={onDecided} {...button} />
        )}
        {!isAnswered && status === UNREAD && msgCode === EventCode.application && (
          <Button text={t(`${texts}.renderContent.btn4`)} {...linkButton(enterMemberAdd)} />
        )}
        {msgCode === EventCode.appraisalPublished && (
          <Button text={t(`${texts}.renderContent.btn5`)} {...linkButton(enterAppraise)} />
        )}
      </MessageText>
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  button: { alignSelf: 'stretch' },
  remind: { color: colors.RED },
});
