/*
 * Holds the typed name of a new class in local state and checks it on submit, against the class
 * list in the store among other things. The parent gets the name through `onCreate` only after the
 * checks pass; creating the class is left to it.
 */
import { useState } from 'react';
import { Keyboard, StyleSheet, View } from 'react-native';
import { useSelector } from 'react-redux';
import { baseStyles, colors } from '#/assets/theme';
import { AppIcon, CustomInput, DialogBody, DialogButton, DialogButtons, DialogCard } from '#/components';
import { CLASS_NAME, classNameProblem } from '#/domain/classes';
import { ensure, limitText } from '#/feedback/checks';
import { toast_fail } from '#/feedback/toast';
import type { RootState } from '#/state';

type CreateClassModalProps = { onCreate: (name: string) => void; onClose: () => void };

/** Asks for the name of a new teaching class of the open course. It shows as long as it is mounted. */
export function CreateClassModal({ onCreate, onClose }: CreateClassModalProps) {
  const classes = useSelector(({ home }: RootState) => home.courseClassList);
  // Typed text goes through `limitText` before it is stored, so `submit` works on the limited
  // text.
  const [name, setName] = useState('');
  // Runs from the button and from the keyboard's submit key, so the keyboard may still be open.
  const submit = () => {
    Keyboard.dismiss();
    // Trimming serves only this check: three spaces become '' and are refused.
    if (!ensure(name.trim() !== '', '班级名称不能为空')) return;
    const problem = classNameProblem(name, classes);
    if (problem) return toast_fail(problem);
    // A refused name has returned above, so the dialog stays open and keeps the text for
    // correction.
    onClose();
    onCreate(name);
  };
  return (
    <DialogCard title="新增教学班" onClose={onClose}>
      <DialogBody style={styles.body}>
        <View style={styles.picture}>
          <AppIcon.create_class size={40} color={colors.BLUE} />
        </View>
        <CustomInput
          size="lg"
          placeholder="请输入班级名称"
          value={name}
          onChangeText={(text) => setName(limitText(text, CLASS_NAME.max, '班级名称不能超过255个字符'))}
          onSubmitEditing={submit}
          style={styles.field}
        />
      </DialogBody>
      <DialogButtons>
        <DialogButton text="完成" onPress={submit} />
      </DialogButtons>
    </DialogCard>
  );
}

const styles = StyleSheet.create({
  body: { alignItems: 'center', gap: 16 },
  picture: { ...baseStyles.row_hc_vc, width: 72, height: 72, borderRadius: 12, backgroundColor: colors.LIGHTBLUE },
  field: { alignSelf: 'stretch' },
});
