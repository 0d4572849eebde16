/*
 * Builds the web address of one resource from its course, folder and own id, then offers that same
 * string twice: drawn as a QR code and copied by the first button. It sends no request and holds
 * no state; closing is left to `onClose`.
 */
import { StyleSheet } from 'react-native';
import { colors } from '#/assets/theme';
import { Desc, DialogBody, DialogButton, DialogButtons, DialogCard, Title } from '#/components';
import { QrCode } from '#/components/pictures/QrCode';
import type { ResourceNode } from '#/domain/records';
import { copyWithToast } from '#/flows/open';
import { getApiPrefix } from '#/net/prefix';

type ResourceQrcodeModalProps = { node: ResourceNode; onClose: () => void };

/** The URL of a resource on the school's website, as a QR code and for copying. */
export function ResourceQrcodeModal({ node, onClose }: ResourceQrcodeModalProps) {
  // Each id is encoded separately because it becomes one path segment: "a/b" turns into "a%2Fb"
  // and can't add a level to the path.
  const [course, folder, id] = [node.group_id, node.parent_id, node.id].map(encodeURIComponent);
  // No slash is inserted after the prefix, so it has to end with its own.
  const link = `${getApiPrefix('base_homepage') ?? ''}mycourse/${course}/resource/${folder}/${id}`;
  return (
    <DialogCard title="课程资源链接" cross={false} onClose={onClose}>
      <DialogBody style={styles.content}>
        <Title title={node.name} numberOfLines={1} />
        <QrCode text={link} background={colors.BG} />
        <Desc text="*可以复制链接在浏览器打开，或者用OrviaApp扫码查看。如果教师没有公开资源，可能无法查看" />
      </DialogBody>
      <DialogButtons>
        <DialogButton text="复制链接" onPress={() => void copyWithToast(link, '复制链接成功')} />
        <DialogButton secondary text="关闭" onPress={onClose} />
      </DialogButtons>
    </DialogCard>
  );
}

const styles = StyleSheet.create({
  content: { alignItems: 'center', gap: 12 },
});
