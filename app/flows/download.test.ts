/*
 * Runs the saves into the Download folder and the album against a simulated file system. The
 * mocked file class keeps its files in one shared map from uri to source address, so a test can
 * read off what a flow left on the device. That map and the album spy are emptied before each
 * test.
 */
import * as Album from 'expo-media-library';
import { Linking, Platform } from 'react-native';
import { startAs, waitForToast, waitUntil } from '../../test/app';
import { school } from '../../test/school';
import { downloadToCamera, downloadToLocal } from './download';

/** The files of the device, and where each was fetched. */
const mockDisk = new Map<string, string>();
const savedNames = () => [...mockDisk.keys()].map(decodeURIComponent);
jest.mock('expo-file-system', () => {
  class File {
    uri: string;
    constructor(uri: string) {
      // These characters have to be percent-encoded in a uri, so a file name that reaches the path
      // unencoded makes the save fail here.
      if (/[[\]^|]/.test(uri)) throw new Error('Illegal character in path');
      this.uri = uri;
    }
    get size() {
      return mockDisk.has(this.uri) ? 1 : 0;
    }
    delete() {
      mockDisk.delete(this.uri);
    }
    async copy(folder: { uri: string }) {
      mockDisk.set(`${folder.uri}/${this.uri.split('/').at(-1)}`, mockDisk.get(this.uri) ?? '');
    }
    static async downloadFileAsync(address: string, target: File) {
      const response = await fetch(address);
      // `fetch` resolves for a 404, too; throwing here is what leads `download` to its failure
      // toast.
      if (!response.ok) throw new Error(String(response.status));
      mockDisk.set(target.uri, address);
      return target;
    }
  }
  return { File, Directory: File, Paths: { cache: { uri: 'cache' } } };
});

const url = `${school.address}/static/logo/40A9FF.svg`;
const album = jest.spyOn(Album.Asset, 'create');
beforeEach(async () => {
  mockDisk.clear();
  album.mockClear();
  await startAs('13800000001');
});

test('a name may have any characters, but cannot lead out of the Download folder', async () => {
  downloadToLocal({ name: '../../[期末]讲义.pdf', url });
  await waitForToast('../../[期末]讲义.pdf下载成功，请前往手机存储，Download目录下查看');
  expect(savedNames()).toEqual(['file:///sdcard/Download/[期末]讲义.pdf']);

  downloadToLocal({ name: '[期末]讲义.pdf', url });
  const { actions } = await waitUntil(({ home }) => home.alertDialog.visible && home.alertDialog);
  // The first button is the one that continues. The toast still shows the requested name, although
  // the file gets one with the time.
  actions?.[0]?.onPress?.();
  await waitForToast('[期末]讲义.pdf下载成功，请前往手机存储，Download目录下查看');
  // A map keeps insertion order and the cached copy is deleted again, so index 1 is the second
  // saved file.
  expect(savedNames()[1]).toMatch(/Download\/\[期末\]讲义-\d{4}\.\d\d\.\d\d-\d\d\.\d\d\.\d\d\.pdf$/);
});

// The second and third rows end before anything is fetched. In the last one the name has no
// extension, so the mimetype decides.
test.each([
  ['a missing file', { name: 'a.png', url: `${school.address}/static/none.png` }, '保存失败'],
  ['an address that is none', { name: 'a.png', url: 'file:///data/secret' }, '下载失败'],
  ['a document', { name: 'a.pdf', url }, '无法识别文件类型'],
  ['a picture', { name: 'a', mimetype: 'image/webp', url }, '已保存至相册'],
])('saving %s to the album ends with its own toast', async (_, item, text) => {
  await downloadToCamera(item);
  await waitForToast(text);
  expect(album).toHaveBeenCalledTimes(text === '已保存至相册' ? 1 : 0);
  // Holds after a success as well: the cached file is removed once the album has been given it.
  expect(mockDisk.size).toBe(0);
});

test('without permission for the album, an iPhone opens the picture in the browser', async () => {
  jest.replaceProperty(Platform, 'OS', 'ios');
  jest.spyOn(Album, 'requestPermissionsAsync').mockResolvedValueOnce({ granted: false } as never);
  // The refused permission doesn't stop an iPhone; this failed save is what sends the flow to the
  // browser.
  album.mockRejectedValueOnce(new Error('no leave'));
  const open = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  await downloadToCamera({ name: 'a.png', url });
  expect(open).toHaveBeenCalledWith(url);
});
