import { useRef, useState } from 'react';
import { StyleSheet, type TextInput } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { colors } from '#/assets/theme';
import { CustomInput, Desc, SettingItem, useSavedText } from '#/components';
import type { Member } from '#/domain/records';
import { ensure, limitText } from '#/feedback/checks';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { ask } from '#/session/session';
import type { RootState } from '#/state';

const LONGEST = 16;
const TOO_LONG = '姓名不能超过16个字符';

type MemberNameProps = { member: Member; name: string; mayRename: boolean; onChange: (name: string) => void };

/** What somebody is called in the open course. It is saved when the user leaves the field. */
export function MemberName({ member, name, mayRename, onChange }: MemberNameProps) {
  const { user_id: member_id, group_id = '' } = member;
  const course = useSelector(({ home }: RootState) => home.course);
  const [isTooLong, setTooLong] = useState(false);
  const input = useRef<TextInput>(null);

  const field = useSavedText(name, (nickname) =>
    ensure(nickname.trim() !== '', '姓名不能为空')
      ? ask(HomeActions.updateGroupMember({ group_id, member_id, nickname }))
      : undefined,
  );
  return (
    <SettingItem
      title="姓名"
      arrow={false}
      last
      extra={
        <CustomInput
          ref={input}
          variant={mayRename ? 'underlined' : 'unstyled'}
          flex={1}
          textAlign="right"
          placeholder="请输入姓名"
          isDisabled={!mayRename}
          value={name}
          onChangeText={(text) => {
            setTooLong(text.length > LONGEST);
            onChange(limitText(text, LONGEST, TOO_LONG));
          }}
          {...field}
          onFocus={() => (judgeGroupIsEnd(course) ? input.current?.blur() : field.onFocus())}
          style={styles.name}
        />
      }
    >
      {isTooLong && <Desc text={TOO_LONG} style={styles.remind} />}
    </SettingItem>
  );
}

const styles = StyleSheet.create({
  name: { marginLeft: 16, paddingHorizontal: 0 },
  remind: { textAlign: 'center', color: colors.RED },
});
