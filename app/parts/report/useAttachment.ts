import { useRef, useState } from 'react';
import { toast_fail } from '#/feedback/toast';
import { whileUploading } from '#/feedback/uploads';
import { t } from '#/i18n/t';
import type { PickedFile } from '#/platform/picker';
import { uploadUserReflectFile } from './feedback';

const texts = 'mine:sub_page.user_reflect.handle_file_upload_change';
const MAX_SIZE_BYTES = 200 * 1024 * 1024;
const EMPTY = { id: '', uploadFile: {} as Partial<PickedFile> };
const isPicked = (file: Partial<PickedFile>): file is PickedFile => Boolean(file.uri);

/**
 * The attachment of a form: `<FilePickerGrid uploadFile={uploadFile} onChange={onChange} />`. It is uploaded when it is
 * picked, and the form sends its `id`. If several are picked, the last one counts, whichever upload ends first.
 */
export function useAttachment() {
  const [attached, setAttached] = useState(EMPTY);
  const [busy, setBusy] = useState(false);
  const lastPick = useRef(0);

  const onChange = async (file: Partial<PickedFile>) => {
    if (isPicked(file) && file.size >= MAX_SIZE_BYTES) return toast_fail(t(`${texts}.toast1`));
    lastPick.current += 1;
    const thisPick = lastPick.current;
    setBusy(isPicked(file));
    if (!isPicked(file)) return setAttached(EMPTY);
    const answer = await whileUploading(file.name, () => uploadUserReflectFile(file));
    if (thisPick !== lastPick.current) return;
    setBusy(false);
    if (answer?.success) setAttached({ id: answer.data, uploadFile: file });
  };
  return { ...attached, busy, onChange: (file: Partial<PickedFile>) => void onChange(file) };
}
