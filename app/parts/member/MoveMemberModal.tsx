import { type ComponentProps, useState } from 'react';
import { FlatList, StyleSheet } from 'react-native';
import type { IconName } from '#/assets/icons';
import { colors, sizes } from '#/assets/theme';
import { AppIcon, Desc, DialogButton, DialogButtons, DialogCard, Row } from '#/components';
import { toast_info } from '#/feedback/toast';

type MoveMemberModalProps = {
  /** how many are to be moved */
  count: number;
  targets: { id: string; name: string }[];
  /** the target that is chosen from the start */
  start?: string;
  /** of a target */
  icon: IconName;
  /** what is said while no target is chosen */
  missing: string;
  /** makes a further target; the dialog stays */
  create: Pick<ComponentProps<typeof DialogButton>, 'text' | 'iconName' | 'busy' | 'onPress'>;
  onMove: (target: string) => void;
  onClose: () => void;
};

/** Asks where the chosen members are to go. It shows as long as it is mounted. */
export function MoveMemberModal({
  count,
  targets,
  start,
  icon,
  missing,
  create,
  onMove,
  onClose,
}: MoveMemberModalProps) {
  const [picked, setPicked] = useState(start);
  const Icon = AppIcon[icon];
  const move = () => {
    // Somebody else may have taken out those who were chosen. Others are chosen below this dialog.
    if (!count) {
      onClose();
      return toast_info('请选择成员');
    }
    // Somebody may have deleted it since.
    const target = targets.find(({ id }) => id === picked);
    if (!target) return toast_info(missing);
    onClose();
    onMove(target.id);
  };
  return (
    <DialogCard title="移动到" onClose={onClose} minHeight={800}>
      <Desc text={`已选中${count}个人`} style={styles.count} />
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
        <DialogButton text="移动到此" onPress={move} />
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
