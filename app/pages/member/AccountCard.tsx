/*
 * Shows one account found by a search, with a picker for its role and a button to invite it. For
 * someone who is a member already, the picker is locked and a text replaces the button. The choice
 * lives in the card until the button is pressed; then the account's id and the role go to
 * onInvite, and useSubmit supplies the busy state of the button.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import {
  Avatar,
  BUTTON_SIZE,
  Button,
  CustomSelect,
  Desc,
  getCourseAvatarUrl,
  Row,
  Rows,
  useSubmit,
} from '#/components';
import { MEMBER } from '#/domain/joining';
import type { FoundAccount, Role } from '#/domain/records';
import { getMemberRole, STUDENT } from '#/domain/roles';

type AccountCardProps = {
  account: FoundAccount;
  /** the search text */
  text: string;
  /** the roles that the user can give */
  offered: Role[];
  /**
   * Gets the authorId of the account and the role shown in the picker at that moment.
   */
  onInvite: (member_id: string, role: Role) => Promise<unknown>;
};

/** An account that can be invited to the course, or is a member already. */
export function AccountCard({ account, text, offered, onInvite }: AccountCardProps) {
  // The school and loginName appear only if loginName equals the search text exactly. An account
  // found by its phone number shows just its name: realname, or nickname if that is empty.
  const { authorId, nickname = '', realname, schoolName = '', loginName } = account.user_info;
  // A member record alone is not enough: with another status the account can still be invited, and
  // the role in that record is preselected.
  const isMember = account.member?.status === MEMBER;
  // Stays undefined until the user picks a role, so that the role of the record, or STUDENT
  // without one, remains the default.
  const [chosen, setChosen] = useState<Role>();
  // For a member, the role in the course counts, not the one chosen here.
  const role = (!isMember && chosen) || (account.member?.role ?? STUDENT);
  const inviting = useSubmit();
  return (
    <Rows>
      <Row
        picture={<Avatar avatar={getCourseAvatarUrl(authorId)} style={styles.avatar} />}
        title={realname || nickname}
        isBold
        text={loginName && text === loginName ? `学校：${schoolName}\n教工号/学号：${loginName}` : undefined}
        control={
          <CustomSelect
            width={130}
            title="课内身份"
            placeholder="请选择角色"
            disabled={isMember}
            data={(isMember ? [role] : offered).map((value) => ({ label: getMemberRole(value), value }))}
            value={role}
            onValueChange={setChosen}
          />
        }
      />
      <View style={styles.foot}>
        {isMember ? (
          <Desc text="已加入课程" style={styles.joined} />
        ) : (
          <Button
            text="邀请"
            size={BUTTON_SIZE.SMALL}
            busy={inviting.busy}
            style={styles.invite}
            onPress={() => inviting.submit(() => onInvite(authorId, role))}
          />
        )}
      </View>
    </Rows>
  );
}

const styles = StyleSheet.create({
  avatar: { width: 40, height: 40 },
  foot: { ...baseStyles.row_hc_vc, minHeight: 48, padding: sizes.WarpInTextLineDistance },
  joined: { color: colors.PLACEHOLDER },
  invite: { minWidth: 120 },
});
