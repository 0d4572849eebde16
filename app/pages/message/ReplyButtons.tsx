import { type ComponentProps, useRef, useState } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions, MessageActions } from '#/actions';
import type { TypedAction } from '#/actions/action';
import { BUTTON_TYPE, Button } from '#/components';
import { AGREE, REFUSE } from '#/domain/applications';
import { UNREAD } from '#/domain/messages';
import { EventCode, type MessageItem } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { confirmRemoval } from '#/feedback/dialog';
import { t } from '#/i18n/t';
import { AssignClassModal, type AssignClassModalRef } from '#/parts/course/AssignClassModal';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

const texts = 'message:sub_page.msgContent.renderList.MessageList.renderItem';

/** Merging deletes the user's own course, so a confirmation shows the warning, for which a row has no room. */
const confirmMerge = ({ title = '', content = '', remind = '' }: MessageItem, run: () => void) =>
  confirmRemoval(title, `${content}\n\n${remind}`, run, t(`${texts}.btn1`));

type Reply = { verify: number; message_id: string; msg_status: number | null };
/** How the user joins a course by accepting an invitation. */
type JoinFields = { nickname: string; class_id?: string };

/** The requests that accept or refuse, by the code of the message. */
const requests: Record<number, (item: MessageItem, reply: Reply, join: JoinFields) => TypedAction> = {
  [EventCode.invitation]: ({ group_id = '', be_join_role: role = STUDENT }, reply, join) =>
    HomeActions.verifyInvite({ group_id, role, isMsgCenter: true, ...reply, ...join }),
  [EventCode.friendRequest]: ({ operator_id = '' }, reply) =>
    MessageActions.verifyFriend({ friend_id: operator_id, ...reply }),
  [EventCode.cloneRequest]: ({ applyId = '' }, reply) =>
    MessageActions.verifyCloneSite({ applay_id: applyId, ...reply }),
  [EventCode.mergeRequest]: ({ mainSiteId = '', beMergedSiteId = '' }, reply) =>
    MessageActions.mergeSiteVerify({ siteId: mainSiteId, mergeSiteId: beMergedSiteId, ...reply }),
};

export const awaitsReply = ({ status, msgCode }: MessageItem) => status === UNREAD && Object.hasOwn(requests, msgCode);

/** Messages that are being answered, on any screen: some answers can't be undone, so none is sent twice. */
const inFlight = new Set<string>();

type ReplyButtonsProps = Pick<ComponentProps<typeof Button>, 'size' | 'style'> & {
  item: MessageItem;
  /** the filter of the list with the message: 0 for unread ones, null for all */
  msg_status: number | null;
  onDecided?: () => void;
};

/** Buttons to accept or refuse. Users who join a course as students choose a class first. */
export function ReplyButtons({ item, msg_status, onDecided = () => {}, ...buttonProps }: ReplyButtonsProps) {
  const nickname = useSelector(({ auth }: RootState) => auth.user.realname ?? '');
  const classModal = useRef<AssignClassModalRef<MessageItem>>(null);
  const [pending, setPending] = useState<number>();

  const decide = async (verify: number, class_id?: string) => {
    const request = requests[item.msgCode];
    if (inFlight.has(item.id) || !request) return;
    inFlight.add(item.id);
    setPending(verify);
    const answer = await dispatchAsync(
      request(item, { verify, message_id: item.id, msg_status }, { nickname, class_id }),
    );
    inFlight.delete(item.id);
    setPending(undefined);
    if (!answer?.success) return;
    classModal.current?.hide();
    onDecided();
  };
  const agree = async () => {
    const { msgCode, group_id = '', be_join_role } = item;
    if (msgCode === EventCode.mergeRequest) return void confirmMerge(item, () => void decide(AGREE));
    if (msgCode !== EventCode.invitation || be_join_role !== STUDENT) return decide(AGREE);
    const title = t('message:sub_page.msgContent.onAcceptPress.assign_modal.title');
    setPending(AGREE);
    await classModal.current?.show({ title, group_id, name: nickname, data: item });
    setPending(undefined);
  };

  const common = { ...buttonProps, disabled: pending !== undefined };
  return (
    <>
      <Button text={t(`${texts}.btn1`)} {...common} busy={pending === AGREE} onPress={() => void agree()} />
      <Button
        text={t(`${texts}.btn2`)}
        type={BUTTON_TYPE.PRIMARY}
        ghost
        {...common}
        busy={pending === REFUSE}
        onPress={() => void decide(REFUSE)}
      />
      <AssignClassModal ref={classModal} onSubmit={(_, { class_id }) => decide(AGREE, class_id)} />
    </>
  );
}
