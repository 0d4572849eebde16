/*
 * Shows the applications to join a course or class until the user types a search text, and then
 * the accounts found for it. Applications are answered one by one through sendVerdict or together
 * through answerAll, and accounts are invited from their cards. Before a request goes out, the
 * handlers check for a mere preview and, for applications and invitations alike, for a course that
 * has ended. After an answer, the list is reloaded with a short delay, whether or not the request
 * succeeded.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { sizes } from '#/assets/theme';
import {
  BarButton,
  BottomBar,
  BUTTON_TYPE,
  Header,
  PageContainer,
  PagedList,
  SearchBar,
  useQuery,
  useStableResults,
  useSubmit,
  useTimeout,
} from '#/components';
import { AGREE, isClassDeleted, isPending, mayAnswer, REFUSE } from '#/domain/applications';
import { getMemberInviteAlertMsg } from '#/domain/courseNews';
import { PRIVATE } from '#/domain/courses';
import { rolesToAdmit } from '#/domain/memberRights';
import type { Application, Role } from '#/domain/records';
import { normalizeCode } from '#/domain/validate';
import { ensure } from '#/feedback/checks';
import { judgeGroupIsEnd, toastIfPreviewOnly } from '#/feedback/courses';
import { confirmButton, showAlertDialog } from '#/feedback/dialog';
import { toast_info } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import type { Routes } from '#/session/routes';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { AccountCard } from './AccountCard';
import { ApplicationRow } from './ApplicationRow';
import { useApplications } from './useApplications';

/** Adds people to a course, or to one of its classes: staff answer applications, or search for accounts and invite them. */
export default function CourseMemberAddPage({ route }: NativeStackScreenProps<Routes, 'courseMemberAdd'>) {
  const { item, is_all, fromMessage, group } = route.params;
  const { group_id } = item;
  const currentCourse = useSelector(({ home }: RootState) => home.course);
  // A user who comes from a message may have another course open, so the group of the message
  // counts before the current course.
  const course = (fromMessage && group) || currentCourse;
  // Used only to detect a preview. What the user may answer or offer depends on course.role
  // instead.
  const role = useSelector(userRoleSelector);
  const classes = useQuery(HomeApi.groupClassList, { group_id });
  // undefined stands for the applications of the whole course; otherwise they are those of one
  // class, with an empty id if the item has none.
  const { rows, pager, setStatus, reloadIn } = useApplications(group_id, is_all ? undefined : (item.class_id ?? ''));
  // The normalised search text, which is set 500 ms after typing and not at each key.
  const [text, setText] = useState('');
  // Without a text there are no parameters, as there is nothing to search for.
  const found = useQuery(HomeApi.queryMemberApplyInfo, text ? { username: text, group_id } : undefined);
  /** without a search text, the applications are shown */
  const shown = useStableResults({ text, accounts: found.data }, text, !found.data?.length);
  const startTimeout = useTimeout();
  const answering = useSubmit();
  // Empty until the applications have loaded, and without those that were answered already.
  const pending = rows?.filter(isPending) ?? [];
  const canAnswer = (application: Application) => mayAnswer(course.role, application);

  /** Applicants can't be accepted into a class that was deleted. */
  const isClassGone = (applications: Application[]) => {
    // Only the first such application is named in the dialog, but a single one is enough to stop
    // the caller. In answerAll, it therefore holds up the whole batch.
    const withoutClass = applications.find((application) => isClassDeleted(application, classes.data));
    if (!withoutClass) return false;
    const { operator, content } = withoutClass.body.msgBody;
    showAlertDialog('提示：', getMemberInviteAlertMsg(operator.nickname ?? '', content?.class_name), [
      confirmButton('确定'),
    ]);
    return true;
  };
  // Answers one application. The class comes from the application itself and not from the route,
  // since the list for the whole course can mix classes.
  const sendVerdict = async ({ id, fromAccount, body }: Application, verify: number) => {
    if (toastIfPreviewOnly(role)) return;
    const { operator, content } = body.msgBody;
    // The applicant is fromAccount, or the operator of the message if that is missing.
    const verdict = { verify, message_id: body.msgId, member_id: fromAccount ?? operator.id };
    const answer = await dispatchAsync(HomeActions.verify({ group_id, class_id: content?.class_id, ...verdict }));
    // Shows the result in the row at once, without waiting for the reload.
    if (answer?.success) setStatus(id, answer.data);
    // Even if it failed, the application may be answered: the response may be lost, or another teacher was faster.
    reloadIn(500);
  };
  const agree = async (application: Application) => {
    if (!judgeGroupIsEnd(course) && !isClassGone([application])) await sendVerdict(application, AGREE);
  };
  // Unlike agree, this doesn't look for a deleted class: nobody is put into it, so such an
  // application can still be refused.
  const refuse = async (application: Application) => {
    if (!judgeGroupIsEnd(course)) await sendVerdict(application, REFUSE);
  };
  // Accepts or refuses all pending applications that this user may answer, and names the
  // applicants whose applications are left to a teacher.
  const answerAll = (verify: number) => {
    if (toastIfPreviewOnly(role) || judgeGroupIsEnd(course)) return;
    if (!pending.length) return toast_info('无待处理的申请');
    if (isClassGone(pending)) return;
    // With pending applications of A, B and C, of which the user may not answer C's, the ids of A
    // and B are sent, and the message names C.
    const apply_msg_ids = pending.filter(canAnswer).map(({ body }) => body.msgId);
    const others = pending.filter((one) => !canAnswer(one)).map(({ body }) => body.msgBody.operator.nickname ?? '');
    const waiting = `${others.join('、')}的申请需由教师处理`;
    // If none is left to send, the user only learns who has to wait, and no request is made.
    if (!apply_msg_ids.length) return toast_info(waiting, 3);
    answering.submit(async () => {
      const answer = await dispatchAsync(HomeActions.verifyBatch({ group_id, apply_msg_ids, verify }));
      // The message about the others appears only if the batch succeeded and somebody was left
      // out.
      if (answer?.success && others.length) {
        toast_info(`已${verify === AGREE ? '同意' : '拒绝'}其他申请，${waiting}`, 3);
      }
      reloadIn(200);
    });
  };
  // Passed to each AccountCard. The checks come before the request, so an invitation to a private
  // course ends with a message.
  const invite = async (member_id: string, as: Role) => {
    if (toastIfPreviewOnly(role) || judgeGroupIsEnd(course)) return;
    if (!ensure(course.public_type !== PRIVATE, '当前课程公开范围为私有，不允许添加成员。')) return;
    await dispatchAsync(HomeActions.inviteMember({ group_id, member_id, role: as }));
  };

  // Reloads the classes together with the applications, because isClassGone compares the two and
  // would judge by an old list otherwise.
  const refresh = () => {
    pager.refresh();
    classes.refresh();
  };
  // Without pending applications the buttons lose their emphasis but can still be pressed;
  // answerAll then says that there is nothing to do.
  const barButton = { type: pending.length ? BUTTON_TYPE.PRIMARY : BUTTON_TYPE.DEFAULT, busy: answering.busy };
  // The view depends on shown.text and not on text, so that the list on screen and the text passed
  // to the cards belong together.
  return (
    <PageContainer>
      <Header title="添加新成员" />
      <View style={styles.search}>
        <SearchBar
          placeholder="请输入教工号/学号/手机号/邮箱"
          onChange={(typed) => startTimeout(() => setText(normalizeCode(typed)), 500)}
        />
      </View>
      {shown.text ? (
        <PagedList
          pager={found}
          data={shown.accounts}
          keyExtractor={({ user_info }) => user_info.authorId}
          renderItem={({ item: account }) => (
            <AccountCard account={account} text={shown.text} offered={rolesToAdmit(course.role)} onInvite={invite} />
          )}
        />
      ) : (
        <>
          <PagedList
            inCard
            keepsPlace
            pager={{ ...pager, refresh }}
            data={rows}
            keyExtractor={({ id }) => id}
            renderItem={({ item: application }) => (
              <ApplicationRow
                application={application}
                mayAnswer={canAnswer(application)}
                onAgree={() => agree(application)}
                onRefuse={() => refuse(application)}
              />
            )}
          />
          {rows && (
            <BottomBar>
              <BarButton text="全部同意" {...barButton} onPress={() => answerAll(AGREE)} />
              <BarButton text="全部拒绝" {...barButton} onPress={() => answerAll(REFUSE)} />
            </BottomBar>
          )}
        </>
      )}
    </PageContainer>
  );
}

const styles = StyleSheet.create({ search: { paddingHorizontal: sizes.WarpRowDistance, paddingTop: 8 } });
