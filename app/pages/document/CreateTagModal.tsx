import { useState } from 'react';
import { Keyboard } from 'react-native';
import { HomeActions } from '#/actions';
import { colors, sizes } from '#/assets/theme';
import { AppIcon, CustomInput, DialogBody, DialogButton, DialogButtons, DialogCard } from '#/components';
import { ensure, limitText } from '#/feedback/checks';
import { carryOut } from '#/feedback/toast';
import { select } from '#/session/session';

const LONGEST = 30;

/** Asks for the name of a new tag. It shows as long as it is mounted. */
export function CreateTagModal({ onClose }: { onClose: () => void }) {
  const [name, setName] = useState('');
  const create = () => {
    Keyboard.dismiss();
    const isTaken = select(({ home }) => home.documentTags).some((tag) => tag.name === name);
    if (!ensure(name.trim() !== '', '标签名不能为空') || !ensure(!isTaken, '标签名不能重复！')) return;
    onClose();
    carryOut(HomeActions.createDocumentTag({ name }));
  };
  return (
    <DialogCard title="添加标签" onClose={onClose}>
      <DialogBody>
        <CustomInput
          size="lg"
          autoFocus
          placeholder="请输入标签名"
          value={name}
          onChangeText={(text) => setName(limitText(text, LONGEST, `标签名不能超过${LONGEST}个字符`))}
          onSubmitEditing={create}
          InputLeftElement={<AppIcon.collect size={sizes.BigIcon} color={colors.BLUE} />}
        />
      </DialogBody>
      <DialogButtons>
        <DialogButton text="完成" onPress={create} />
      </DialogButtons>
    </DialogCard>
  );
}
