import { useRef, useState } from 'react';
import { toast_fail, toastIfNoResponse, toastIfRefused } from '#/feedback/toast';
import { whileUploading } from '#/feedback/uploads';
import { uploadUserReflectFile } from '#/flows/userCalls';
import { t } from '#/i18n/t';
import type { PickedFile } from '#/platform/picker';

const texts = 'mine:sub_page.user_reflect.handle_file_upload_change';
const LARGEST = 200 * 1024 * 1024;
const NONE = { id: '', uploadFile: {} as Partial<PickedFile> };
const isPicked = (file: Partial<PickedFile>): file is PickedFile => Boolean(file.uri);

/**
 * The one file that goes with a form: `<FilePickerGrid uploadFile={uploadFile} onChange={onChange} />`. It is uploaded
 * when it is picked; `id` is what the form sends. The last one picked counts, whichever arrives first.
 */
export function useAttachment() {
  const [attached, setAttached] = useState(NONE);
  const [busy, setBusy] = useState(false);
  const latest = useRef(0);

  const onChange = async (file: Partial<PickedFile>) => {
    if (isPicked(file) && file.size >= LARGEST) return toast_fail(t(`${texts}.toast1`));
    latest.current += 1;
    const pick = latest.current;
    setBusy(isPicked(file));
    if (!isPicked(file)) return setAttached(NONE);
    const answer = await whileUploading(file.name, () =>
      toastIfRefused(toastIfNoResponse(uploadUserReflectFile(file))),
    );
    if (pick !== latest.current) return;
    setBusy(false);
    if (answer?.success) setAttached({ id: answer.data, uploadFile: file });
  };
  return { ...attached, busy, onChange: (file: Partial<PickedFile>) => void onChange(file) };
}
