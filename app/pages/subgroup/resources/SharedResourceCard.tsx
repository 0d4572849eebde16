/*
 * Draws one shared resource as a card with an icon, its name, its buttons and its path. It keeps
 * no state and leaves both actions to its caller.
 */
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { Button, Desc, Title } from '#/components';
import type { SharedResource } from '#/domain/records';
import { FileIcon } from '#/parts/task/FileIcon';

const SMALL = { height: 28, fontSize: sizes.SubtitleFont };

type SharedResourceCardProps = {
  node: SharedResource;
  onOpen: () => void;
  /** only for users who may stop sharing it */
  onHide?: () => void;
};

/** A resource that a sub-group shares, with its path. */
export function SharedResourceCard({ node, onOpen, onHide }: SharedResourceCardProps) {
  // Missing names become empty, so that the path never reads "undefined". With 学习小组, 第01组 and 小组分工
  // it is 学习小组/第01组/小组分工.
  const { name, subgroup_schemas_name = '', subgroup_name = '' } = node;
  // The button 取消公开 depends on onHide alone; the card doesn't look at roles itself.
  return (
    <View style={styles.card}>
      <View style={styles.row}>
        <FileIcon node={node} />
        <Title title={name} numberOfLines={1} style={styles.name} />
        <Button ghost text="查看" size={SMALL} style={styles.button} onPress={onOpen} />
        {onHide && <Button ghost text="取消公开" size={SMALL} style={styles.button} onPress={onHide} />}
      </View>
      <Desc text={`${subgroup_schemas_name}/${subgroup_name}/${name}`} />
    </View>
  );
}

const styles = StyleSheet.create({
  card: { gap: 8, padding: sizes.WarpInRowDistance, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  row: { ...baseStyles.row_vc, gap: 8 },
  name: { flex: 1 },
  button: { paddingHorizontal: 10 },
});
