/*
 * Looks for a patch when the app comes to the foreground and either downloads it silently or
 * offers it in a dialog. The `patch` state decides whether the dialog shows, and `percent` whether
 * it has a progress bar or an update button. After a download the user is asked about restarting.
 * An expired patch leads to a download link for a new app instead.
 */
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';
import { colors } from '#/assets/theme';
import { parseJson } from '#/domain/json';
import { confirmButton, showAlertDialog } from '#/feedback/dialog';
import { toast_fail } from '#/feedback/toast';
import { confirmRestart } from '#/feedback/uploads';
import { toOpenLink } from '#/flows/open';
import { onForeground } from '#/platform/appState';
import { checkPatch, downloadPatch, type Patch, restartWithPatch } from '#/platform/updates';
import { ProgressView } from '../basics/ProgressView';
import { confirmDiscard } from '../hooks/useUnsaved';
import { DialogButton } from './DialogCard';
import { VersionDialog } from './VersionDialog';

/** The options and release notes of a patch. */
type PatchNotes = { is_silent?: boolean; is_force?: boolean; update_log?: string };

/**
 * A null or undefined result becomes an empty object, so the notes can be destructured even while
 * there is no patch.
 */
const readNotes = (metaInfo?: string): PatchNotes => parseJson(metaInfo) ?? {};

/** Offers over-the-air updates. Checks for them whenever the app returns to the foreground. */
export function PushyVersionModal({ onShowPushy = () => {} }: { onShowPushy?: (showing: boolean) => void }) {
  const [patch, setPatch] = useState<Patch | null>(null);
  /** download progress; undefined while nothing downloads */
  const [percent, setPercent] = useState<number>();

  useEffect(
    () =>
      onForeground(async () => {
        const available = await checkPatch();
        // An undefined result leaves a dialog that is already showing alone, whereas null goes on
        // and clears the patch.
        if (available === undefined) return;
        // Only the literal `true` makes a patch silent, and an expired one never is, since the
        // user has to act on it.
        const silent = available && !available.expired && readNotes(available.metaInfo).is_silent === true;
        // It takes effect at the next start of the app.
        if (silent) await downloadPatch(() => {});
        setPatch(silent ? null : available);
      }),
    [],
  );

  const isShowing = patch !== null;
  useEffect(() => {
    onShowPushy(isShowing);
    // Reports false on unmounting too, so that the owner isn't left believing that the dialog
    // still shows.
    return () => onShowPushy(false);
  }, [isShowing, onShowPushy]);

  const close = () => {
    setPatch(null);
    setPercent(undefined);
  };

  /** For a user who would rather finish a form, the patch runs from the next start on. */
  const restart = () => {
    close();
    // `restartWithPatch` is only handed on here, so it can't run before `confirmDiscard` has
    // called back.
    confirmDiscard(() => confirmRestart(restartWithPatch));
  };

  const download = async () => {
    // Zero rather than undefined shows the bar at once and takes away the update button, so it
    // can't start a second download.
    setPercent(0);
    // 300 of 1200 gives 300 * 100 / 1200 = 25. A total of 0 counts as 0 percent, which avoids
    // dividing by zero.
    const isDownloaded = await downloadPatch((received, total) => setPercent(total ? (received * 100) / total : 0));
    // Runs after a failure as well, which brings the update button back for another try.
    setPercent(undefined);
    if (!isDownloaded) return toast_fail('下载失败');
    showAlertDialog('提示', '下载完毕，是否重新启动应用完成更新？', [confirmButton('立即更新', restart)], true);
  };

  const { name = '', description, expired = false, downloadUrl = '' } = patch ?? {};
  // This dialog has a single button and none to close it, whatever the patch's notes say.
  if (expired) {
    return (
      <VersionDialog open title="温馨提示" text="您的应用版本已滞后，请下载安装新版本" height={300}>
        <DialogButton text="在线更新" onPress={() => toOpenLink(downloadUrl, '升级包')} />
      </VersionDialog>
    );
  }
  const { is_force, update_log } = readNotes(patch?.metaInfo);
  // The notes are parsed JSON, so the value may not be a string at run time; `includes` needs one.
  // A log without a `#` is passed on as empty.
  const log = String(update_log ?? '');
  return (
    <VersionDialog
      open={isShowing}
      title={`发现新的补丁${name}`}
      text={description?.trim()}
      log={log.includes('#') ? log : ''}
      height={300}
      progress={
        percent !== undefined && <ProgressView percent={percent} style={styles.track} progressStyle={styles.fill} />
      }
    >
      {is_force !== true && <DialogButton secondary text="关闭" onPress={close} />}
      {percent === undefined && <DialogButton text="在线更新" onPress={download} />}
    </VersionDialog>
  );
}

const styles = StyleSheet.create({
  track: { height: 12, marginHorizontal: 20, marginBottom: 12, backgroundColor: '#DDDDDD' },
  fill: { backgroundColor: colors.BLUE },
});
