import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CheckCircleItem, CustomPressable, Label, LinkTag, Row } from '#/components';
import { getFileIconByType } from '#/domain/files';
import type { ResourceNode } from '#/domain/records';
import { tagOf } from '#/domain/resourceMenu';
import { isPublished } from '#/domain/tasks';
import { NodeType, type TreeNode } from '#/domain/tree';
import { PROGRESS_WIDTH, ProgressMark } from './ProgressMark';

/** The fields of a resource or document that a row can show. */
export type ListedNode = TreeNode &
  Partial<Pick<ResourceNode, 'mimetype' | 'property' | 'creator' | 'tag' | 'published' | '_taskTypeText'>>;
/** A node and what else its row shows. */
export type NodeRow<Node extends ListedNode = ResourceNode> = {
  node: Node;
  isVisible?: boolean;
  /** for folders: everything inside is published */
  isPublished?: boolean;
  isDownloadable?: boolean;
  /** shows its task type even before it is published */
  showsTask?: boolean;
  /** whether it was taught, from `getResourceStatus`; undefined hides it */
  progress?: number;
};
/** What rows of documents show instead. */
export type DocumentDetails = {
  /** below the name */
  text: string;
  isLocked?: boolean;
  isShared?: boolean;
  /** only where documents can be selected */
  isChecked?: boolean;
};

const taskOf = ({ node, showsTask }: NodeRow<ListedNode>) =>
  showsTask || isPublished(node) ? node._taskTypeText : undefined;
const labelsOf = ({ isVisible, isPublished, isDownloadable }: NodeRow<ListedNode>) => [
  ...(isVisible ? ['可见'] : []),
  ...(isPublished ? ['已发布'] : []),
  ...(isDownloadable ? ['可下载'] : []),
];

const PLAIN_HEIGHT = 60;
const LABELLED_HEIGHT = 72;
/** The height that a tag adds above the row. */
const TAG_HEIGHT = 24;
export const DOCUMENT_HEIGHT = 64;
/** The height of a row, so that long lists needn't measure. */
export const heightOf = (row: NodeRow<ListedNode>) =>
  (taskOf(row) || labelsOf(row).length ? LABELLED_HEIGHT : PLAIN_HEIGHT) + (tagOf(row.node) ? TAG_HEIGHT : 0);

type PictureProps = { node: ListedNode; isTile: boolean };
function Picture({ node: { type = 0, name, mimetype, property }, isTile }: PictureProps) {
  const { icon, color } = getFileIconByType(type, name, mimetype ?? property?.mimetype);
  const Icon = AppIcon[icon];
  const [folder, file] = isTile ? [18, 20] : [26, 32];
  return (
    <View style={isTile ? styles.tile : styles.icon}>
      <Icon size={type === NodeType.folder ? folder : file} color={color} />
    </View>
  );
}

type NodeHandler<Node> = (node: Node) => void;
export type RowHandlers<Node> = {
  onMenu?: NodeHandler<Node>;
  /** for users who may see the progress of its task */
  onTask?: NodeHandler<Node>;
  onUnlock?: NodeHandler<Node>;
  onCheck?: NodeHandler<Node>;
};
type ResourceRowProps<Node extends ListedNode> = NodeRow<Node> &
  Partial<DocumentDetails> &
  RowHandlers<Node> & {
    height: number;
    isFirst: boolean;
    isLast: boolean;
    onPress: NodeHandler<Node>;
  };

/** The button at the right: opens the menu, or unlocks a locked document. */
function Control<Node extends ListedNode>({ node, isLocked, isShared, onMenu, onUnlock }: ResourceRowProps<Node>) {
  const [action, label, icon] = isLocked
    ? [onUnlock, '取消阅读密码', <AppIcon.lock key="lock" size={sizes.BigMoreIcon} color={colors.ORANGE} />]
    : [onMenu, '更多', <AppIcon.more key="more" size={sizes.BigIcon} color={colors.MIDDLEBLACK} />];
  if (!action && !isShared) return null;
  return (
    <View style={styles.control}>
      {action && (
        <CustomPressable style={styles.more} aria-label={`${node.name} ${label}`} onPress={() => action(node)}>
          {icon}
        </CustomPressable>
      )}
      {isShared && (
        <View role="img" aria-label="已分享" style={action && styles.share}>
          <AppIcon.share size={sizes.MiddleIcon} color={colors.BLUE} />
        </View>
      )}
    </View>
  );
}

/** A resource or document in a list. Memoized: all data that it shows comes as props. */
export const ResourceRow = memo(function ResourceRow(props: ResourceRowProps<ListedNode>) {
  const { height, isFirst, isLast, onPress, onTask, onCheck, text, isChecked, ...row } = props;
  const { node, progress } = row;
  const tag = tagOf(node);
  const task = taskOf(row);
  const labels = labelsOf(row);
  const hasProgress = progress !== undefined;
  return (
    <>
      <Row
        style={[{ height }, tag !== '' && styles.tagged, (hasProgress || onCheck) && styles.indented]}
        picture={<Picture node={node} isTile={text !== undefined} />}
        title={node.name ?? ''}
        text={text}
        textStyle={styles.text}
        textLines={2}
        control={<Control {...props} />}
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
      {hasProgress && (
        <ProgressMark status={progress} isFirst={isFirst} isLast={isLast} topPadding={tag ? TAG_HEIGHT : 0} />
      )}
      {onCheck && (
        <CheckCircleItem
          checked={isChecked}
          size={20}
          aria-label={`选择 ${node.name}`}
          style={styles.check}
          onPress={() => onCheck(node)}
        />
      )}
    </>
  );
}) as <Node extends ListedNode>(props: ResourceRowProps<Node>) => ReactNode;

const GAP = sizes.WarpInRowDistance;
const styles = StyleSheet.create({
  // The tag lies on the row, so touching it presses the row.
  tagged: { paddingTop: TAG_HEIGHT },
  indented: { paddingLeft: GAP + PROGRESS_WIDTH },
  icon: { ...baseStyles.column_hc, width: 32 },
  tile: { ...baseStyles.row_hc_vc, width: 40, height: 40, borderRadius: sizes.SmallRadius, backgroundColor: colors.BG },
  // Together with the name as high as the icon.
  text: { lineHeight: 18 },
  // Extends to the edges of the row.
  control: {
    ...baseStyles.column_hc_vc,
    pointerEvents: 'box-none',
    width: 44,
    marginVertical: -GAP,
    marginRight: -GAP,
  },
  more: { ...baseStyles.row_hc_vc, width: 44, height: 44 },
  share: { pointerEvents: 'none', marginTop: -8 },
  check: { ...baseStyles.row_hc_vc, position: 'absolute', top: 0, bottom: 0, left: 0, width: 44 },
  labels: { ...baseStyles.row_vc, pointerEvents: 'box-none', flexShrink: 1, gap: sizes.WarpInTextLineDistance },
  tag: { pointerEvents: 'none', position: 'absolute', top: GAP, left: GAP, right: GAP, alignItems: 'flex-start' },
  beside: { left: GAP + PROGRESS_WIDTH },
});
