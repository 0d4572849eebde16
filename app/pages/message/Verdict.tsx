import { type ComponentProps, useRef, useState } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions, MessageActions } from '#/actions';
import type { Sent } from '#/actions/action';
import { BUTTON_TYPE, Button } from '#/components';
import { AGREE, REFUSE } from '#/domain/applications';
import { EventCode, type MessageItem } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import { confirmRemoval } from '#/feedback/dialog';
import { t } from '#/i18n/t';
import { AssignClassModal, type AssignClassModalRef } from '#/parts/course/AssignClassModal';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

const texts = 'message:sub_page.msgContent.renderList.MessageList.renderItem';

/** The user's own course is deleted with it, which a row has no room to say. */
const confirmMerge = ({ title = '', content = '', remind = '' }: MessageItem, run: () => void) =>
  confirmRemoval(title, `${content}\n\n${remind}`, run, t(`${texts}.btn1`));

type Answer = { verify: number; message_id: string; msg_status: number | null };
/** What somebody who accepts an invitation will be in the course. */
type Entrant = { nickname: string; class_id?: string };

/** What the user can agree to or refuse, by the code of the message. */
const requests: Record<number, (item: MessageItem, answer: Answer, entrant: Entrant) => Sent> = {
  [EventCode.invitation]: ({ group_id = '', be_join_role: role = STUDENT }, answer, entrant) =>
    HomeActions.verifyInvite({ group_id, role, isMsgCenter: true, ...answer, ...entrant }),
  [EventCode.friendRequest]: ({ operator_id = '' }, answer) =>
    MessageActions.verifyFriend({ friend_id: operator_id, ...answer }),
  [EventCode.cloneRequest]: ({ applyId = '' }, answer) =>
    MessageActions.verifyCloneSite({ applay_id: applyId, ...answer }),
  [EventCode.mergeRequest]: ({ mainSiteId = '', beMergedSiteId = '' }, answer) =>
    MessageActions.mergeSiteVerify({ siteId: mainSiteId, mergeSiteId: beMergedSiteId, ...answer }),
};

export const awaitsVerdict = ({ status, msgCode }: MessageItem) => status === 0 && Object.hasOwn(requests, msgCode);

/** Messages that are being answered, on whichever screen: each only once, since some answers can't be taken back. */
const underWay = new Set<string>();

type VerdictProps = Pick<ComponentProps<typeof Button>, 'size' | 'style'> & {
  item: MessageItem;
  /** what the list shows that has the message: 0 unread ones, null all */
  msg_status: number | null;
  onDecided?: () => void;
};

/** Lets the user agree or refuse. Who comes into a course as a student chooses a class first. */
export function Verdict({ item, msg_status, onDecided = () => {}, ...look }: VerdictProps) {
  const nickname = useSelector(({ auth }: RootState) => auth.user.realname ?? '');
  const classes = useRef<AssignClassModalRef<MessageItem>>(null);
  const [sent, setSent] = useState<number>();

  const decide = async (verify: number, class_id?: string) => {
    const request = requests[item.msgCode];
    if (underWay.has(item.id) || !request) return;
    underWay.add(item.id);
    setSent(verify);
    const answer = await dispatchAsync(
      request(item, { verify, message_id: item.id, msg_status }, { nickname, class_id }),
    );
    underWay.delete(item.id);
    setSent(undefined);
    if (!answer?.success) return;
    classes.current?.hide();
    onDecided();
  };
  const agree = async () => {
    const { msgCode, group_id = '', be_join_role } = item;
    if (msgCode === EventCode.mergeRequest) return void confirmMerge(item, () => void decide(AGREE));
    if (msgCode !== EventCode.invitation || be_join_role !== STUDENT) return decide(AGREE);
    const title = t('message:sub_page.msgContent.onAcceptPress.assign_modal.title');
    setSent(AGREE);
    await classes.current?.show({ title, group_id, name: nickname, data: item });
    setSent(undefined);
  };

  const common = { ...look, disabled: sent !== undefined };
  return (
    <>
      <Button text={t(`${texts}.btn1`)} {...common} busy={sent === AGREE} onPress={() => void agree()} />
      <Button
        text={t(`${texts}.btn2`)}
        type={BUTTON_TYPE.PRIMARY}
        ghost
        {...common}
        busy={sent === REFUSE}
        onPress={() => void decide(REFUSE)}
      />
      <AssignClassModal ref={classes} onSubmit={(_, { class_id }) => decide(AGREE, class_id)} />
    </>
  );
}
