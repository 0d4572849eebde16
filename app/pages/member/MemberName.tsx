/*
 * Shows a member's name as an input that can be edited only with the right to rename. The field
 * from the page supplies the value and handlers, and two of them are replaced here: typing adds a
 * length limit with a warning, and focusing first checks whether the course has ended.
 */
import { useRef, useState } from 'react';
import { StyleSheet, type TextInput } from 'react-native';
import { useSelector } from 'react-redux';
import { colors } from '#/assets/theme';
import { CustomInput, Desc, SettingItem, type useSaveOnBlur } from '#/components';
import { limitText } from '#/feedback/checks';
import { judgeGroupIsEnd } from '#/feedback/courses';
import type { RootState } from '#/state';

/**
 * Compared with text.length, which counts UTF-16 units, so many emoji count as two.
 */
const MAX_NAME_LENGTH = 16;
const NAME_TOO_LONG = '姓名不能超过16个字符';

type MemberNameProps = { field: ReturnType<typeof useSaveOnBlur>; mayRename: boolean };

/** A member's name in the current course. */
export function MemberName({ field, mayRename }: MemberNameProps) {
  const course = useSelector(({ home }: RootState) => home.course);
  // Set from the raw text before it is limited: 17 characters turn the warning on, and the next
  // change with 16 or fewer turns it off.
  const [isTooLong, setTooLong] = useState(false);
  // Lets the input drop the focus again once the course has ended. In that case field.onFocus is
  // not called, so no edit begins.
  const input = useRef<TextInput>(null);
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
          {...field}
          onChangeText={(text) => {
            setTooLong(text.length > MAX_NAME_LENGTH);
            field.onChangeText(limitText(text, MAX_NAME_LENGTH, NAME_TOO_LONG));
          }}
          onFocus={() => (judgeGroupIsEnd(course) ? input.current?.blur() : field.onFocus())}
          style={styles.name}
        />
      }
    >
      {isTooLong && <Desc text={NAME_TOO_LONG} style={styles.remind} />}
    </SettingItem>
  );
}

const styles = StyleSheet.create({
  name: { marginLeft: 16, paddingHorizontal: 0 },
  remind: { textAlign: 'center', color: colors.RED },
});
