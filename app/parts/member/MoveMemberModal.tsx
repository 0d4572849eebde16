import { type ComponentProps, useState } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import type { IconName } from '#/assets/icons';
import { colors, sizes } from '#/assets/theme';
import { AppIcon, Desc, DialogButton, DialogButtons, DialogCard, Row } from '#/components';
import { toast_info } from '#/feedback/toast';
import type { ApiResponse } from '#/net/response';
import type { MemberSelection } from './useMemberSelection';

type MoveMemberModalProps = {
  selection: MemberSelection;
  targets: { id: string; name: string }[];
  /** the initially selected target */
  start?: string;
  /** the icon of each target */
  icon: IconName;
  /** the message if no target is selected */
  missing: string;
  /** the button that creates another target; the dialog stays open */
  create: Pick<ComponentProps<typeof DialogButton>, 'text' | 'iconName' | 'busy' | 'onPress'>;
  /** the request that moves the selected members */
  move: (target: string) => Promise<ApiResponse<unknown>>;
};

/** Asks where to move the selected members. It shows as long as it is mounted. */
export function MoveMemberModal({ selection, targets, start, icon, missing, create, move }: MoveMemberModalProps) {
  const [picked, setPicked] = useState(start);
  const Icon = AppIcon[icon];
  const { ids, closeMove: onClose } = selection;
  const submit = () => {
    // The selected members may have been removed by somebody else. Others can be selected only after closing this
    // dialog.
    if (selection.toastIfNoneSelected()) return onClose();
    // The target may have been deleted meanwhile.
    const target = targets.find(({ id }) => id === picked);
    if (!target) return toast_info(missing);
    onClose();
    selection.change(() => move(target.id));
  };
  return (
    <DialogCard title="移动到" onClose={onClose} minHeight={800}>
      <Desc text={`已选中${ids.length}个人`} style={styles.count} />
      <FlatList
        data={targets}
        extraData={picked}
        keyExtractor={({ id }) => id}
        style={styles.list}
        renderItem={({ item: { id, name } }) => {
          const isPicked = id === picked;
          const color = isPicked ? colors.BLUE : colors.MIDDLEBLACK;
          return (
            <Row
              picture={<Icon size={sizes.BigIcon} color={color} />}
              title={name}
              titleStyle={isPicked && styles.pickedTitle}
              checked={isPicked}
              control={isPicked && <AppIcon.agree size={sizes.BigIcon} color={color} />}
              onPress={() => setPicked(id)}
              style={isPicked && styles.picked}
            />
          );
        }}
      />
      <DialogButtons>
        <DialogButton ghost {...create} />
        <DialogButton text="移动到此" onPress={submit} />
      </DialogButtons>
    </DialogCard>
  );
}

const styles = StyleSheet.create({
  count: { paddingHorizontal: 16, paddingVertical: 10, backgroundColor: colors.LIGHTGRAY },
  list: { flex: 1 },
  picked: { backgroundColor: colors.LIGHTBLUE },
  pickedTitle: { color: colors.BLUE },
});
