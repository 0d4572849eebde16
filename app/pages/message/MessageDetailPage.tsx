import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { MessageActions } from '#/actions';
import { colors } from '#/assets/theme';
import { BUTTON_SIZE, Button, Desc, Header, HeaderText, PageContainer, useSubmit } from '#/components';
import { showDate } from '#/domain/dates';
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
import { deleteMessage, enterAppraise, enterGroup, enterMemberAdd, enterTask, leadsToCourse } from './targets';
import { awaitsVerdict, Verdict } from './Verdict';

const texts = 'message:sub_page.msgDetail';
/** published or changed */
const TASKS: number[] = [EventCode.taskPublished, EventCode.taskChanged];

/** One message, with everything that can be done about it. */
export default function MessageDetailPage({ route }: NativeStackScreenProps<Routes, 'msgDetail'>) {
  const { title, item: opened, noticeType, msg_status } = route.params;
  const listed = useSelector(({ message }: RootState) =>
    message[kinds[noticeType].list].find(({ vernierId }) => vernierId === opened.vernierId),
  );
  // A list of unread messages loses this one once it is settled.
  const [item, setItem] = useState(listed ?? opened);
  if (listed && listed !== item) setItem(listed);
  const { id, msgCode, status } = item;
  /** Decided, here or elsewhere. */
  const isSettled = msg_status === UNREAD && !listed;
  const [screen] = useState(currentScreen);

  // A to-do stays open until it is decided.
  const isNews = opened.status === UNREAD && noticeType !== 'todo';
  useEffect(() => {
    if (isNews) dispatch(MessageActions.updateMsgStatus({ message_id: id, status: READ }));
  }, [isNews, id]);

  const onDecided = () => {
    if (msgCode !== EventCode.mergeRequest) screen.close();
  };
  const deleting = useSubmit();
  const opening = useSubmit();
  const button = { size: BUTTON_SIZE.TALL, style: styles.button };
  /** Where the message leads; there is at most one such button. */
  const leadTo = (enter: typeof enterTask) => ({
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
        time={showDate(item.createAt, 'YYYY-MM-DD HH:mm:ss')}
        title={item.title}
        onPressTitle={leadsToCourse(noticeType, item) ? () => void withSpinner(() => enterGroup(item)) : undefined}
        text={item.content}
      >
        <Desc text={item.remind} style={styles.remind} />
        {TASKS.includes(msgCode) && <Button text={t(`${texts}.renderContent.btn1`)} {...leadTo(enterTask)} />}
        {!isSettled && awaitsVerdict(item) && (
          <Verdict item={item} msg_status={msg_status} onDecided={onDecided} {...button} />
        )}
        {!isSettled && status === UNREAD && msgCode === EventCode.application && (
          <Button text={t(`${texts}.renderContent.btn4`)} {...leadTo(enterMemberAdd)} />
        )}
        {msgCode === EventCode.appraisalPublished && (
          <Button text={t(`${texts}.renderContent.btn5`)} {...leadTo(enterAppraise)} />
        )}
      </MessageText>
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  button: { alignSelf: 'stretch' },
  remind: { color: colors.RED },
});
