import { memo, type ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CheckCircleItem, CustomPressable, Label, LinkTag, Row } from '#/components';
import { getFileIconByType } from '#/domain/files';
import type { ResourceNode } from '#/domain/records';
import { tagOf } from '#/domain/resourceMenu';
import { NodeType, type TreeNode } from '#/domain/tree';
import { PROGRESS_WIDTH, ProgressMark } from './ProgressMark';

/** What a row can show of a resource or document itself. */
export type Listed = TreeNode &
  Partial<Pick<ResourceNode, 'mimetype' | 'property' | 'creator' | 'tag' | 'published' | '_taskTypeText'>>;
/** A node with what its row tells beside its own name and task. */
export type Shown<Node extends Listed = ResourceNode> = {
  node: Node;
  isVisible?: boolean;
  /** everything in the folder is */
  isPublished?: boolean;
  isDownloadable?: boolean;
  /** its task shows also before it is published */
  showsTask?: boolean;
  /** whether it was taught, as `getResourceStatus` tells; left out where that is not shown */
  progress?: number;
};
/** What the rows of documents tell instead. */
export type Described = {
  /** below the name */
  text: string;
  isLocked?: boolean;
  isShared?: boolean;
  /** only where documents can be ticked */
  isChecked?: boolean;
};

const taskOf = ({ node: { published, _taskTypeText }, showsTask }: Shown<Listed>) =>
  showsTask || published === 1 ? _taskTypeText : undefined;
const labelsOf = ({ isVisible, isPublished, isDownloadable }: Shown<Listed>) => [
  ...(isVisible ? ['可见'] : []),
  ...(isPublished ? ['已发布'] : []),
  ...(isDownloadable ? ['可下载'] : []),
];

const PLAIN = 60;
const LABELLED = 72;
/** What a tag takes above its row. */
const TAG = 24;
export const DESCRIBED = 64;
/** Known before a row is drawn, so that long lists need not measure. */
export const heightOf = (shown: Shown<Listed>) =>
  (taskOf(shown) || labelsOf(shown).length ? LABELLED : PLAIN) + (tagOf(shown.node) ? TAG : 0);

type PictureProps = { node: Listed; isTile: boolean };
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

type Step<Node> = (node: Node) => void;
export type RowHandlers<Node> = {
  onMenu?: Step<Node>;
  /** for those who may see how the task on it goes */
  onTask?: Step<Node>;
  onUnlock?: Step<Node>;
  onCheck?: Step<Node>;
};
type ResourceRowProps<Node extends Listed> = Shown<Node> &
  Partial<Described> &
  RowHandlers<Node> & {
    isFirst: boolean;
    isLast: boolean;
    onPress: Step<Node>;
  };

/** What can be done with a node: all of it, or, while it is locked, to unlock it. */
function Control<Node extends Listed>({ node, isLocked, isShared, onMenu, onUnlock }: ResourceRowProps<Node>) {
  const [act, label, icon] = isLocked
    ? [onUnlock, '取消阅读密码', <AppIcon.lock key="lock" size={sizes.BigMoreIcon} color={colors.ORANGE} />]
    : [onMenu, '更多', <AppIcon.more key="more" size={sizes.BigIcon} color={colors.MIDDLEBLACK} />];
  if (!act && !isShared) return null;
  return (
    <View style={styles.control}>
      {act && (
        <CustomPressable style={styles.more} aria-label={`${node.name} ${label}`} onPress={() => act(node)}>
          {icon}
        </CustomPressable>
      )}
      {isShared && (
        <View role="img" aria-label="已分享" style={act && styles.share}>
          <AppIcon.share size={sizes.MiddleIcon} color={colors.BLUE} />
        </View>
      )}
    </View>
  );
}

/** A resource or document in a list. It is told what the tree says of it, and drawn again only when that changes. */
export const ResourceRow = memo(function ResourceRow(props: ResourceRowProps<Listed>) {
  const { isFirst, isLast, onPress, onTask, onCheck, text, isChecked, ...shown } = props;
  const { node, progress } = shown;
  const tag = tagOf(node);
  const task = taskOf(shown);
  const labels = labelsOf(shown);
  const hasProgress = progress !== undefined;
  const isDocument = text !== undefined;
  return (
    <>
      <Row
        style={[
          { height: isDocument ? DESCRIBED : heightOf(shown) },
          tag !== '' && styles.tagged,
          (hasProgress || onCheck) && styles.indented,
        ]}
        picture={<Picture node={node} isTile={isDocument} />}
        title={node.name ?? ''}
        text={text}
        textStyle={styles.text}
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
      {hasProgress && <ProgressMark status={progress} isFirst={isFirst} isLast={isLast} above={tag ? TAG : 0} />}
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
}) as <Node extends Listed>(props: ResourceRowProps<Node>) => ReactNode;

const GAP = sizes.WarpInRowDistance;
const styles = StyleSheet.create({
  // The tag lies on the row, so that it is pressed with it.
  tagged: { paddingTop: TAG },
  indented: { paddingLeft: GAP + PROGRESS_WIDTH },
  icon: { ...baseStyles.column_hc, width: 32 },
  tile: { ...baseStyles.row_hc_vc, width: 40, height: 40, borderRadius: sizes.SmallRadius, backgroundColor: colors.BG },
  // As high as the tile, together with the name.
  text: { lineHeight: 18 },
  // Reaches to the edges of the row.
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
