import { Platform } from 'react-native';
import { isShowable } from '#/domain/files';
import { type PickedFile, type PickResult, pickDocument, pickFromAlbum } from '#/platform/picker';
import { showMenu } from './dialog';
import { toastNoUpload } from './resources';
import { toast_fail } from './toast';

/** For files that others will look at in the app. Phones show more kinds than browsers. */
export function checkShowable({ name, type }: PickedFile) {
  if (Platform.OS !== 'web' || isShowable(name, type)) return true;
  toastNoUpload();
  return false;
}

/** Lets the user pick one file of any kind. iOS keeps pictures apart from files, so there a menu asks for the source. */
export function pickFile(question: string, use: (file: PickedFile) => void) {
  const onPick = (pick: PickResult) => {
    if (pick === 'cancelled') return;
    if (pick) use(pick);
    else toastNoUpload();
  };
  const fromFiles = () => void pickDocument().then(onPick, () => toast_fail('不支持上传资源'));
  if (Platform.OS !== 'ios') return fromFiles();
  const fromAlbum = () => void pickFromAlbum('any').then(onPick);
  showMenu(
    [
      { text: 'iCloud', run: fromFiles },
      { text: '相册', run: fromAlbum },
    ],
    question,
  );
}
