import * as Album from 'expo-media-library';
import { Linking, Platform } from 'react-native';
import { startAs, waitForToast, waitUntil } from '../../test/app';
import { school } from '../../test/school';
import { downloadToCamera, downloadToLocal } from './download';

/** The files of the device, and where each was fetched. */
const mockDisk = new Map<string, string>();
jest.mock('expo-file-system', () => {
  class File {
    uri: string;
    constructor(...parts: (string | { uri: string })[]) {
      this.uri = parts.map((part) => (typeof part === 'string' ? part : part.uri)).join('/');
    }
    get exists() {
      return mockDisk.has(this.uri);
    }
    delete() {
      mockDisk.delete(this.uri);
    }
    async copy(folder: { uri: string }) {
      mockDisk.set(`${folder.uri}/${this.uri.split('/').at(-1)}`, mockDisk.get(this.uri) ?? '');
    }
    static async downloadFileAsync(address: string, target: File) {
      const response = await fetch(address);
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

test('a path in the name of a file cannot lead out of the Download folder', async () => {
  downloadToLocal({ name: '../../讲义.pdf', url });
  await waitForToast('../../讲义.pdf下载成功，请前往手机存储，Download目录下查看');
  expect([...mockDisk.keys()]).toEqual(['file:///sdcard/Download/讲义.pdf']);

  downloadToLocal({ name: '讲义.pdf', url });
  const { actions } = await waitUntil(({ home }) => home.alertDialog.visible && home.alertDialog);
  actions?.[0]?.onPress?.();
  await waitForToast('讲义.pdf下载成功，请前往手机存储，Download目录下查看');
  expect([...mockDisk.keys()][1]).toMatch(/Download\/讲义-\d{4}\.\d\d\.\d\d-\d\d\.\d\d\.\d\d\.pdf$/);
});

test.each([
  ['a missing file', { name: 'a.png', url: `${school.address}/static/none.png` }, '保存失败'],
  ['an address that is none', { name: 'a.png', url: 'file:///data/secret' }, '下载失败'],
  ['a document', { name: 'a.pdf', url }, '无法识别文件类型'],
  ['a picture', { name: 'a', mimetype: 'image/webp', url }, '已保存至相册'],
])('saving %s to the album ends with its own toast', async (_, item, text) => {
  await downloadToCamera(item);
  await waitForToast(text);
  expect(album).toHaveBeenCalledTimes(text === '已保存至相册' ? 1 : 0);
  expect(mockDisk.size).toBe(0);
});

test('without permission for the album, an iPhone opens the picture in the browser', async () => {
  jest.replaceProperty(Platform, 'OS', 'ios');
  jest.spyOn(Album, 'requestPermissionsAsync').mockResolvedValueOnce({ granted: false } as never);
  album.mockRejectedValueOnce(new Error('no leave'));
  const open = jest.spyOn(Linking, 'openURL').mockResolvedValue(true);
  await downloadToCamera({ name: 'a.png', url });
  expect(open).toHaveBeenCalledWith(url);
});
