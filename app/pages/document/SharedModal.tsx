/*
 * Shows the share settings of one document and starts or ends the share on the server. The local
 * isShared flag decides what can be used: settings and the start button before sharing, the link
 * and the stop button afterwards. It changes only after a successful answer, so a refused request
 * leaves the dialog as it was.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { HomeActions } from '#/actions';
import { baseStyles, colors } from '#/assets/theme';
import {
  BUTTON_TYPE,
  CheckCircleItem,
  CustomSelect,
  DialogBody,
  DialogButton,
  DialogButtons,
  DialogCard,
  Title,
  useForm,
  useSubmit,
} from '#/components';
import { readDate } from '#/domain/dates';
import type { AnyDocument } from '#/domain/documents';
import { NodeType } from '#/domain/tree';
import { copyWithToast } from '#/flows/open';
import { getApiPrefix } from '#/net/prefix';
import { schoolNow } from '#/platform/clock';
import { dispatchAsync } from '#/session/session';

const FRIENDS = 1;
const EVERYBODY = 2;
/**
 * A document without an expiry date also yields this value, which preselects 永久.
 */
const UNLIMITED = '0';
const DURATIONS = [
  ...['10', '30', '100', '365'].map((value) => ({ label: `${value}天`, value })),
  { label: '永久', value: UNLIMITED },
];

/**
 * The select works with strings, so the day count becomes one: shared on 1 March and expiring on
 * 31 March gives '30', which matches the 30天 choice. Without a share date the days are counted
 * from now.
 */
const durationOf = ({ shared_at, expired_at }: AnyDocument) =>
  expired_at ? String(readDate(expired_at).diff(readDate(shared_at ?? schoolNow()), 'day')) : UNLIMITED;

type SharedModalProps = {
  node: AnyDocument;
  /** for lists that contain only shared documents */
  closesWithShare: boolean;
  onClose: () => void;
};

/** Shares a document, or stops sharing it; its settings can't be changed while it is shared. It is open while mounted. */
export function SharedModal({ node, closesWithShare, onClose }: SharedModalProps) {
  // Taken from the node at mounting only. From then on the answers to start and end drive it,
  // whatever happens to the node prop.
  const [isShared, setShared] = useState(node.is_shared === true);
  const [{ share_type, is_copyable, expired_long }, setField] = useForm({
    share_type: node.share_type ?? EVERYBODY,
    is_copyable: node.is_copyable === true,
    expired_long: durationOf(node),
  });
  const { busy, submit } = useSubmit();
  const isFixed = isShared || busy;

  // The id is encoded because it forms one path segment; a slash or question mark in it would
  // otherwise change the address.
  const link = `${getApiPrefix('base_homepage') ?? ''}mynote/sharing/${encodeURIComponent(node.id)}`;
  const start = () =>
    submit(async () => {
      const is_note = node.type === NodeType.note;
      const choice = { expired_long, is_copyable, is_note, share_type };
      const answer = await dispatchAsync(HomeActions.shareDocument({ node_id: node.id, ...choice }));
      if (answer?.success) setShared(true);
    });
  // Where the list holds only shared documents, this one no longer belongs there once the share
  // has ended, so the dialog closes too. Elsewhere it stays open and the settings can be edited
  // again.
  const end = () =>
    submit(async () => {
      const answer = await dispatchAsync(HomeActions.deleteShareDocument({ node_id: node.id }));
      if (!answer?.success) return;
      setShared(false);
      if (closesWithShare) onClose();
    });

  const check = (name: string, checked: boolean, onPress: (checked: boolean) => void) => (
    <CheckCircleItem isCircle={false} size={20} checked={checked} disabled={isFixed} onPress={onPress}>
      <Title title={name} />
    </CheckCircleItem>
  );
  // The two callers pass opposite conditions, so exactly one button is enabled. Busy is shown on
  // that one alone, which marks the action that is running.
  const button = (text: string, isEnabled: boolean, onPress: () => void) => (
    <DialogButton
      text={text}
      type={isEnabled ? BUTTON_TYPE.PRIMARY : BUTTON_TYPE.DEFAULT}
      disabled={!isEnabled}
      busy={isEnabled && busy}
      onPress={onPress}
    />
  );
  return (
    <DialogCard title="分享设置" onClose={onClose}>
      <DialogBody style={styles.body}>
        <DialogButton
          text="复制链接"
          ghost
          secondary={!isShared}
          disabled={!isShared}
          textStyle={!isShared && styles.off}
          style={styles.link}
          onPress={() => void copyWithToast(link, '复制分享链接成功')}
        />
        <View style={styles.checks}>
          {check('仅好友可见', share_type === FRIENDS, (only) => setField('share_type')(only ? FRIENDS : EVERYBODY))}
          {check('允许保存', is_copyable, setField('is_copyable'))}
        </View>
        <View style={styles.time}>
          <Title title="有效时间:" />
          <CustomSelect
            title="有效时间"
            data={DURATIONS}
            value={expired_long}
            // The duration of an existing share may not be among the choices.
            placeholder={`${expired_long}天`}
            textAlign="left"
            width={132}
            height={44}
            disabled={isFixed}
            onValueChange={setField('expired_long')}
          />
        </View>
      </DialogBody>
      <DialogButtons>
        {button('开始分享', !isShared, start)}
        {button('取消分享', isShared, end)}
      </DialogButtons>
    </DialogCard>
  );
}

const styles = StyleSheet.create({
  body: { gap: 20, paddingBottom: 20 },
  link: { flexGrow: 0, flexBasis: 44 },
  off: { color: colors.PLACEHOLDER },
  checks: { ...baseStyles.row_vc, gap: 24 },
  time: { ...baseStyles.row_vc, gap: 12 },
});
