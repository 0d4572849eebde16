/*
 * Shows a dialog for as long as the version record isn't empty, so the parent closes it by
 * clearing that record. A forced version gets no close button.
 */
import { isEmpty } from '#/domain/json';
import type { VersionInfo } from '#/domain/records';
import { toOpenLink } from '#/flows/open';
import { DialogButton } from './DialogCard';
import { VersionDialog } from './VersionDialog';

type CheckVersionModalProps = { checkVersionInfo?: Partial<VersionInfo>; clearVersionInfo?: () => void };

/** Offers a new version from the app stores. */
export function CheckVersionModal({ checkVersionInfo = {}, clearVersionInfo = () => {} }: CheckVersionModalProps) {
  const { version_name = '', update_log, download_url = '', is_forced } = checkVersionInfo;
  const update = () => {
    // A forced update keeps its record, so the dialog is still there when the user comes back from
    // the link without having updated.
    if (!is_forced) clearVersionInfo();
    void toOpenLink(download_url, '升级包');
  };
  return (
    <VersionDialog
      open={!isEmpty(checkVersionInfo)}
      title={`发现新版本${version_name}`}
      log={update_log ?? ''}
      height={240}
    >
      {!is_forced && <DialogButton secondary text="关闭" onPress={clearVersionInfo} />}
      <DialogButton text="前往更新" onPress={update} />
    </VersionDialog>
  );
}
