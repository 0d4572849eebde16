import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '#/assets/theme';
import {
  Avatar,
  Desc,
  getCourseAvatarUrl,
  Label,
  PagedList,
  type Pager,
  Row,
  StateTag,
  useLatestCallback,
} from '#/components';
import { MAY_SPEAK, ONLINE } from '#/domain/members';
import type { Member, Role } from '#/domain/records';
import { getMemberRole, STUDENT } from '#/domain/roles';

/** The member's role; staff roles are highlighted. A long name is truncated before the role. */
const RoleMark = ({ role }: { role?: Role }) => {
  const name = getMemberRole(role);
  if (role === STUDENT || !name) return <Desc text={name} style={styles.role} />;
  return (
    <View style={styles.role}>
      <Label tinted text={name} />
    </View>
  );
};

type MemberRowProps = {
  member: Member;
  text: string;
  showRole: boolean;
  showPresence?: boolean;
  checked?: boolean;
  onPress?: (member: Member) => void;
  onLongPress?: (member: Member) => void;
};

const MemberRow = memo(function MemberRow({
  member,
  text,
  showRole,
  showPresence,
  checked,
  onPress,
  onLongPress,
}: MemberRowProps) {
  const { user_id, nickname = '', role, online_status, ban = MAY_SPEAK } = member;
  return (
    <Row
      picture={
        <View>
          <Avatar avatar={getCourseAvatarUrl(user_id)} cache="default" style={styles.avatar} />
          {(showPresence || online_status) && <View style={[styles.dot, online_status === ONLINE && styles.online]} />}
        </View>
      }
      title={nickname}
      isBold
      mark={showRole && <RoleMark role={role} />}
      text={text}
      // A long class name doesn't wrap.
      textLines={text.split('\n').length}
      state={ban !== MAY_SPEAK && <StateTag text="禁言" color={colors.RED} />}
      checked={checked}
      onPress={onPress && (() => onPress(member))}
      onLongPress={onLongPress && (() => onLongPress(member))}
      style={checked && styles.chosen}
    />
  );
});

type MemberListProps<Shown extends Member> = {
  rows: Shown[];
  pager: Partial<Pager>;
  placeholder?: string;
  filterKey?: string;
  /** the text below each name; pass the same function in every render to keep long lists fast */
  text: (member: Shown) => string;
  showRole?: boolean;
  /** also says of members without a known status that they are offline */
  showPresence?: boolean;
  /** ids of the selected members, while the user selects some */
  chosen?: string[];
  onPress?: (member: Shown) => void;
  /** for lists in which only some rows can be pressed */
  mayPress?: (member: Shown) => boolean;
  onLongPress?: (member: Shown) => void;
};

/** A list of a course's members. The parent decides who is in it, the text below each name, and what a press does. */
export function MemberList<Shown extends Member>({
  rows,
  pager,
  placeholder,
  filterKey,
  text,
  showRole = true,
  showPresence,
  chosen,
  onPress,
  mayPress = () => true,
  onLongPress,
}: MemberListProps<Shown>) {
  const press = useLatestCallback((member: Member) => onPress?.(member as Shown));
  const longPress = useLatestCallback((member: Member) => onLongPress?.(member as Shown));
  const selectedIds = chosen && new Set(chosen);
  return (
    <PagedList
      inCard
      keepsPlace
      data={rows}
      pager={pager}
      placeholder={placeholder}
      filterKey={filterKey}
      keyExtractor={({ user_id }) => user_id}
      keyboardDismissMode="on-drag"
      renderItem={({ item }) => (
        <MemberRow
          member={item}
          text={text(item)}
          showRole={showRole}
          showPresence={showPresence}
          checked={selectedIds?.has(item.user_id)}
          onPress={onPress && mayPress(item) ? press : undefined}
          onLongPress={onLongPress && longPress}
        />
      )}
    />
  );
}

const styles = StyleSheet.create({
  // The name is truncated instead.
  role: { flexShrink: 0 },
  avatar: { width: 40, height: 40 },
  dot: {
    position: 'absolute',
    top: 0,
    right: 0,
    width: 12,
    height: 12,
    borderWidth: 2,
    borderRadius: 6,
    borderColor: colors.WHITE,
    backgroundColor: colors.LimitGRAY,
  },
  online: { backgroundColor: colors.GREEN },
  chosen: { backgroundColor: colors.LIGHTYELLOW },
});
