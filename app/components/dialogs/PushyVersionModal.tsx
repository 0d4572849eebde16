import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { colors } from '#/assets/theme';
import { readRecord } from '#/domain/json';
import { proceed, showAlertDialog } from '#/feedback/dialog';
import { toast_fail } from '#/feedback/toast';
import { toOpenLink } from '#/flows/open';
import { onForeground } from '#/platform/appState';
import { checkPatch, downloadPatch, type Patch, switchNow } from '#/platform/updates';
import { ProgressView } from '../basics/ProgressView';
import { DialogButton } from './DialogCard';
import { VersionDialog } from './VersionDialog';

/** What the publisher says of a patch. */
type PatchNotes = { is_silent?: boolean; is_force?: boolean; update_log?: string };

const readNotes = (metaInfo?: string): PatchNotes => readRecord(metaInfo) ?? {};

/** Offers a change of the app's own code, looked for whenever the user returns to the app. */
export function PushyVersionModal({ onShowPushy = () => {} }: { onShowPushy?: (showing: boolean) => void }) {
  const [patch, setPatch] = useState<Patch | null>(null);
  /** of the download; nothing while none runs */
  const [percent, setPercent] = useState<number>();

  useEffect(
    () =>
      onForeground(async () => {
        const found = await checkPatch();
        if (found === undefined) return;
        const silent = found && !found.expired && readNotes(found.metaInfo).is_silent === true;
        // The app runs it from its next start on.
        if (silent) await downloadPatch(() => {});
        setPatch(silent ? null : found);
      }),
    [],
  );

  const showing = patch !== null;
  useEffect(() => {
    onShowPushy(showing);
    return () => onShowPushy(false);
  }, [showing, onShowPushy]);

  const download = async () => {
    setPercent(0);
    const done = await downloadPatch((received, total) => setPercent(total ? (received * 100) / total : 0));
    setPercent(undefined);
    if (!done) return toast_fail('下载失败');
    showAlertDialog('提示', '下载完毕，是否重新启动应用完成更新？', [proceed('立即更新', switchNow)], true);
  };

  const close = () => {
    setPatch(null);
    setPercent(undefined);
  };

  const { name = '', description, expired = false, downloadUrl = '' } = patch ?? {};
  if (expired) {
    return (
      <VersionDialog open title="温馨提示" text="您的应用版本已滞后，请下载安装新版本" height={300}>
        <DialogButton text="在线更新" onPress={() => toOpenLink(downloadUrl, '升级包')} />
      </VersionDialog>
    );
  }
  const { is_force, update_log } = readNotes(patch?.metaInfo);
  const log = String(update_log ?? '');
  return (
    <VersionDialog
      open={showing}
      title={`发现新的补丁${name}`}
      text={description?.trim()}
      log={log.includes('#') ? log : ''}
      height={300}
      progress={
        percent !== undefined && <ProgressView percent={percent} style={styles.track} progressStyle={styles.fill} />
      }
    >
      {is_force !== true && <DialogButton quiet text="关闭" onPress={close} />}
      {percent === undefined && <DialogButton text="在线更新" onPress={download} />}
    </VersionDialog>
  );
}

const styles = StyleSheet.create({
  track: { height: 12, marginHorizontal: 20, marginBottom: 12, backgroundColor: '#DDDDDD' },
  fill: { backgroundColor: colors.BLUE },
});
