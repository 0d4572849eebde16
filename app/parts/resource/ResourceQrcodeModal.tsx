import { StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { BUTTON_TYPE, Button, Desc, Layer, LineSeparator, MainTitle, Title, useAppSize } from '#/components';
import { QrCode } from '#/components/pictures/QrCode';
import type { ResourceNode } from '#/domain/records';
import { copy } from '#/flows/open';
import { getApiPrefix } from '#/net/prefix';

type ResourceQrcodeModalProps = { node: ResourceNode; onClose: () => void };

/** The address of a resource on the school's web pages, as a code and to copy. */
export function ResourceQrcodeModal({ node, onClose }: ResourceQrcodeModalProps) {
  const { width } = useAppSize();
  const [course, folder, id] = [node.group_id, node.parent_id, node.id].map(encodeURIComponent);
  const link = `${getApiPrefix('base_homepage') ?? ''}mycourse/${course}/resource/${folder}/${id}`;
  return (
    <Layer open onClose={onClose} label="课程资源链接">
      <View style={[styles.card, { width: Math.min(width - 40, 340) }]}>
        <MainTitle title="课程资源链接" style={styles.heading} />
        <LineSeparator />
        <View style={styles.content}>
          <Title title={node.name} numberOfLines={1} />
          <View style={styles.code}>
            <QrCode text={link} />
          </View>
          <Desc text="*可以复制链接在浏览器打开，或者用OrviaApp扫码查看。如果教师没有公开资源，可能无法查看" />
          <View style={styles.buttons}>
            <Button text="复制链接" size={SIZE} style={styles.button} onPress={() => void copy(link, '复制链接成功')} />
            <Button
              text="关闭"
              type={BUTTON_TYPE.DEFAULT}
              ghost
              size={SIZE}
              style={[styles.button, styles.quiet]}
              textStyle={styles.quietWord}
              onPress={onClose}
            />
          </View>
        </View>
      </View>
    </Layer>
  );
}

const SIZE = { height: 44, fontSize: sizes.MainTitleFont };
const styles = StyleSheet.create({
  card: { borderRadius: sizes.BigRadius, backgroundColor: colors.WHITE, overflow: 'hidden' },
  heading: { lineHeight: 48, textAlign: 'center' },
  content: { alignItems: 'center', gap: 12, padding: 16 },
  code: { padding: 14, backgroundColor: colors.BG },
  buttons: { alignSelf: 'stretch', flexDirection: 'row', gap: 12, marginTop: 4 },
  button: { flex: 1 },
  quiet: { borderColor: colors.LimitGRAY },
  quietWord: { color: colors.MIDDLEBLACK },
});
