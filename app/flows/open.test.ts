/*
 * Checks which links, phone numbers and scanned addresses the app hands to the device, and what it
 * offers instead. `Linking.openURL` is replaced: it records addresses in `opened`, or throws while
 * `deviceCan` is false. The tests answer dialogs through `press`, which reads the buttons from the
 * state.
 */
import { setStringAsync } from 'expo-clipboard';
import { Linking } from 'react-native';
import { HomeActions } from '#/actions';
import { dispatch, readState } from '#/session/session';
import { startFlows, waitForToast, waitUntil } from '../../test/app';
import { toCallPhoneLink, toOpenDownloadLink, toOpenLink, toOpenScanLink } from './open';

jest.mock('expo-clipboard', () => ({ setStringAsync: jest.fn(async () => true) }));

const opened: string[] = [];
let deviceCan = true;
beforeEach(async () => {
  await startFlows();
  // Emptied in place, since the replaced `openURL` and the tests share this one array.
  opened.length = 0;
  deviceCan = true;
  jest.spyOn(Linking, 'openURL').mockImplementation(async (address) => {
    if (!deviceCan) throw new Error('no program for it');
    opened.push(address);
  });
});

const dialog = () => waitUntil(({ home }) => home.alertDialog.visible && home.alertDialog);
/** The dialog closes before its button does anything. */
async function press(text: string) {
  const { actions } = await dialog();
  dispatch(HomeActions.hideAlertDialog());
  // An unknown text presses nothing and raises no error, so a wrong label shows up only in the
  // expectations that follow.
  return actions.find((action) => action.text === text)?.onPress?.();
}

test.each([
  ['https://a.example/x', () => toOpenLink('https://a.example/x'), 'https://a.example/x'],
  ['an attachment', () => toOpenDownloadLink('http://a.example/y'), 'http://a.example/y'],
  ['a phone number', () => toCallPhoneLink('138 0000-0001'), 'tel:13800000001'],
])('%s opens at once', async (_, open, address) => {
  // The spaces and hyphens of a phone number are gone in its address: "138 0000-0001" becomes
  // "tel:13800000001".
  await open();
  expect(opened).toEqual([address]);
  expect(readState(({ home }) => home.alertDialog.visible)).toBeFalsy();
});

test.each([
  ['javascript:alert(1)', () => toOpenLink('javascript:alert(1)', '升级包'), '复制地址', '复制升级包地址成功'],
  ['intent://x#Intent;end', () => toOpenDownloadLink('intent://x#Intent;end'), '复制附件地址', '复制附件地址成功'],
  ['file:///data/x', () => toOpenScanLink('file:///data/x'), '复制地址', '复制成功'],
  ['*#06#', () => toCallPhoneLink('*#06#'), '复制手机号', '复制手机号成功'],
])('%s is never opened, but can be copied', async (text, open, button, copied) => {
  // The device could open these, as `deviceCan` is true. It is the app that declines and shows a
  // dialog.
  await open();
  await press(button);
  await waitForToast(copied);
  // The text is copied as it was given, without the changes made for opening.
  expect(setStringAsync).toHaveBeenLastCalledWith(text);
  expect(opened).toEqual([]);
});

test('without a dialler the number can be copied', async () => {
  deviceCan = false;
  await toCallPhoneLink('13800000001');
  expect((await dialog()).content).toBe('您的设备不支持该功能，请手动拨打 13800000001');
  await press('复制手机号');
  expect(setStringAsync).toHaveBeenLastCalledWith('13800000001');
});

describe('a scanned address', () => {
  const done = jest.fn();
  // The calls are counted from zero in each test; otherwise those of an earlier test would be
  // included.
  beforeEach(() => done.mockClear());

  test('opens only if the user agrees, and the scanner resumes in any case', async () => {
    toOpenScanLink('https://a.example', '', done);
    await press('取消');
    // Refusing opens nothing, yet `done` is called, or the scanner would stay paused.
    expect([opened.length, done.mock.calls.length]).toEqual([0, 1]);
    toOpenScanLink('https://a.example', '', done);
    await press('确定');
    // The count reaches 2 because the refusal before has already added one.
    await waitUntil(() => done.mock.calls.length === 2);
    expect(opened).toEqual(['https://a.example']);
  });

  test.each([
    ['copies it', () => press('复制地址')],
    ['changes their mind', () => press('取消')],
    ['closes the dialog', async () => (await dialog()).onDismiss?.()],
  ])('that cannot be opened: the scanner resumes once the user %s', async (_, answer) => {
    deviceCan = false;
    toOpenScanLink('https://a.example', '', done);
    await press('确定');
    // Agreeing leads to a second dialog, as opening fails. Its content tells it apart from the
    // first.
    await waitUntil(({ home }) => home.alertDialog.content.includes('复制'));
    // The scanner must not resume behind the open dialog.
    expect(done).not.toHaveBeenCalled();
    await answer();
    // Exactly once, whichever of the three ways closes the dialog.
    expect(done).toHaveBeenCalledTimes(1);
  });
});
