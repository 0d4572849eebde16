/*
 * Draws one teaching class as a pressable row with its number of members, where a missing number
 * shows as 0. It keeps no state and checks no rights: the parent decides which buttons appear by
 * passing their callbacks or leaving them out, and without both the whole row of buttons is gone.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors } from '#/assets/theme';
import { Desc, IconButton, Row, Rows } from '#/components';
import { inOneLine } from '#/domain/classes';
import type { TeachingClass } from '#/domain/records';

type ClassCardProps = {
  item: TeachingClass;
  onPress: () => void;
  /** left out for users who may not edit it */
  onEdit?: () => void;
  /**
   * CourseClassPage also leaves this out while the list has a single class, so that the last one
   * can't be deleted.
   */
  onDelete?: () => void;
};

/** A teaching class with its number of members, and buttons to edit and delete it. */
export const ClassCard = ({ item, onPress, onEdit, onDelete }: ClassCardProps) => (
  <Rows>
    <Row
      title={inOneLine(item.class_name)}
      isBold
      lines={3}
      state={
        <View style={styles.members}>
          <Desc text={item.member_count ?? 0} style={styles.count} />
          <Desc text="成员" />
        </View>
      }
      onPress={onPress}
    />
    {(onEdit || onDelete) && (
      <View style={styles.actions}>
        {onEdit && <IconButton icon="disk_edit" label="编辑班级" color={colors.BLUE} onPress={onEdit} />}
        {onDelete && <IconButton icon="disk_delete" label="删除班级" color={colors.BLUE} onPress={onDelete} />}
      </View>
    )}
  </Rows>
);

const styles = StyleSheet.create({
  members: { alignItems: 'center' },
  count: { fontSize: 20, lineHeight: 26, fontWeight: 'bold', color: colors.LIGHTBLACK },
  actions: { ...baseStyles.row_hsa_vc, height: 44 },
});
