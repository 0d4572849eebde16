import { Platform } from 'react-native';
import { type Pick, type PickedFile, pickDocument, pickFromAlbum } from '#/platform/picker';
import { showMenu } from './dialog';
import { tellNoUpload } from './resources';
import { toast_fail } from './toast';

/** Lets the user pick one file of any kind. Phones that keep pictures apart from files ask where from. */
export function pickFile(question: string, use: (file: PickedFile) => void) {
  const take = (pick: Pick) => {
    if (pick === 'cancelled') return;
    if (pick) use(pick);
    else tellNoUpload();
  };
  const fromFiles = () => void pickDocument().then(take, () => toast_fail('不支持上传资源'));
  if (Platform.OS !== 'ios') return fromFiles();
  const fromAlbum = () => void pickFromAlbum('any').then(take);
  showMenu(
    [
      { text: 'iCloud', run: fromFiles },
      { text: '相册', run: fromAlbum },
    ],
    question,
  );
}
