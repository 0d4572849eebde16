import { memo } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CustomPressable, Label, LinkTag, Row } from '#/components';
import { getFileIconByType } from '#/domain/files';
import type { ResourceNode } from '#/domain/records';
import { tagOf } from '#/domain/resourceMenu';
import { NodeType } from '#/domain/tree';
import { PROGRESS_WIDTH, ProgressMark } from './ProgressMark';

/** A node with what its row tells beside its own name and task. */
export type Shown = {
  node: ResourceNode;
  isVisible?: boolean;
  /** everything in the folder is */
  isPublished?: boolean;
  isDownloadable?: boolean;
  /** whether it was taught, as `getResourceStatus` tells; left out where that is not shown */
  progress?: number;
};

const taskOf = ({ published, _taskTypeText }: ResourceNode) => (published === 1 ? _taskTypeText : undefined);
const labelsOf = ({ isVisible, isPublished, isDownloadable }: Shown) => [
  ...(isVisible ? ['可见'] : []),
  ...(isPublished ? ['已发布'] : []),
  ...(isDownloadable ? ['可下载'] : []),
];

const PLAIN = 60;
const LABELLED = 72;
/** What a tag takes above its row. */
const TAG = 24;
/** Known before a row is drawn, so that long lists need not measure. */
export const heightOf = (shown: Shown) =>
  (taskOf(shown.node) || labelsOf(shown).length ? LABELLED : PLAIN) + (tagOf(shown.node) ? TAG : 0);

type ResourceRowProps = Shown & {
  isFirst: boolean;
  isLast: boolean;
  onPress: (node: ResourceNode) => void;
  onMenu?: (node: ResourceNode) => void;
  /** for those who may see how the task on it goes */
  onTask?: (node: ResourceNode) => void;
};

/** A resource in a list. It is told what the tree says of it, and drawn again only when that changes. */
export const ResourceRow = memo(function ResourceRow({
  isFirst,
  isLast,
  onPress,
  onMenu,
  onTask,
  ...shown
}: ResourceRowProps) {
  const { node, progress } = shown;
  const { icon, color } = getFileIconByType(node.type, node.name, node.mimetype);
  const Icon = AppIcon[icon];
  const tag = tagOf(node);
  const task = taskOf(node);
  const labels = labelsOf(shown);
  const hasProgress = progress !== undefined;
  return (
    <>
      <Row
        style={[{ height: heightOf(shown) }, tag !== '' && styles.tagged, hasProgress && styles.indented]}
        picture={
          <View style={styles.icon}>
            <Icon size={node.type === NodeType.folder ? 26 : 32} color={color} />
          </View>
        }
        title={node.name}
        control={
          onMenu ? (
            <CustomPressable style={styles.more} aria-label={`${node.name} 更多`} onPress={() => onMenu(node)}>
              <AppIcon.more size={sizes.BigIcon} color={colors.MIDDLEBLACK} />
            </CustomPressable>
          ) : null
        }
        onPress={() => onPress(node)}
      >
        {task || labels.length ? (
          <View style={styles.labels}>
            {task && (onTask ? <LinkTag text={task} onPress={() => onTask(node)} /> : <Label text={task} />)}
            {labels.map((text) => (
              <Label key={text} text={text} />
            ))}
          </View>
        ) : null}
      </Row>
      {tag !== '' && (
        <View style={[styles.tag, hasProgress && styles.beside]}>
          <Label tinted text={tag} />
        </View>
      )}
      {hasProgress && <ProgressMark status={progress} isFirst={isFirst} isLast={isLast} above={tag ? TAG : 0} />}
    </>
  );
});

const GAP = sizes.WarpInRowDistance;
const styles = StyleSheet.create({
  // The tag lies on the row, so that it is pressed with it.
  tagged: { paddingTop: TAG },
  indented: { paddingLeft: GAP + PROGRESS_WIDTH },
  icon: { ...baseStyles.column_hc, width: 32 },
  // Reaches to the edges of the row.
  more: { ...baseStyles.row_hc_vc, width: 44, height: 44, marginVertical: -GAP, marginRight: -GAP },
  labels: { ...baseStyles.row_vc, pointerEvents: 'box-none', flexShrink: 1, gap: sizes.WarpInTextLineDistance },
  tag: { pointerEvents: 'none', position: 'absolute', top: GAP, left: GAP, right: GAP, alignItems: 'flex-start' },
  beside: { left: GAP + PROGRESS_WIDTH },
});
