import { canBeOpened, dialAddress } from '#/domain/address';
import { cancelButton, confirmButton, showAlertDialog } from '#/feedback/dialog';
import { toast_fail, toast_success } from '#/feedback/toast';
import { copyText } from '#/platform/clipboard';
import { type AddressOpener, openAddress } from '#/platform/opener';

/** The dialog for an address that can't be opened: its message, and the text that the user can copy instead. */
type Instead = { message: string; button: string; copied: string; text: string };

/** `copied` is the toast after success. */
export async function copyWithToast(text: string, copied: string) {
  if (await copyText(text)) toast_success(copied);
  else toast_fail('复制失败');
}

/** For written words that can't be saved any more. */
export const offerLostText = (reason: string, text: string) =>
  showAlertDialog('内容无法保存', `${reason.replace(/。$/, '')}。您可以复制写好的内容，保存到别处。`, [
    cancelButton(undefined, '关闭'),
    confirmButton('复制内容', () => void copyWithToast(text, '已复制')),
  ]);

/** `done` is called when the dialog has closed, whatever the user chose. */
function offerCopy({ message, button, copied, text }: Instead, done?: () => void) {
  const copyIt = () => {
    void copyWithToast(text, copied);
    done?.();
  };
  showAlertDialog('提示', message, [confirmButton(button, copyIt), cancelButton(done)], false, done);
}

async function openOrCopy(address: string | undefined, open: AddressOpener, instead: Instead, done?: () => void) {
  if (await open(address && canBeOpened(address) ? address : '')) done?.();
  else offerCopy(instead, done);
}

const otherBrowser = '当前默认浏览器不支持跳转，请更换默认浏览器或点击下方按钮复制地址前往浏览器访问';

/** Opens an address outside the app; `label` says what it leads to. */
export const toOpenLink = (url: string, label = '', open = openAddress) =>
  openOrCopy(url, open, {
    message: `${otherBrowser}并下载${label}.`,
    button: '复制地址',
    copied: `复制${label}地址成功`,
    text: url,
  });

/** Opens the address of an attachment. */
export const toOpenDownloadLink = (url: string, open = openAddress) =>
  openOrCopy(url, open, {
    message: '移动端不支持下载此文件，请前往浏览器访问或下载。',
    button: '复制附件地址',
    copied: '复制附件地址成功',
    text: url,
  });

export const toCallPhoneLink = (phone: string) =>
  openOrCopy(dialAddress(phone), openAddress, {
    message: `您的设备不支持该功能，请手动拨打 ${phone}`,
    button: '复制手机号',
    copied: '复制手机号成功',
    text: phone,
  });

/** For a scanned code that means nothing to the app: asks before it opens anything. `done` resumes the scanner. */
export function toOpenScanLink(url: string, label = '', done?: () => void) {
  const instead = { message: `${otherBrowser}。`, button: '复制地址', copied: `复制${label}成功`, text: url };
  if (!canBeOpened(url)) return offerCopy(instead, done);
  const open = () => void openOrCopy(url, openAddress, instead, done);
  const question = 'App无法识别此二维码，是否前往浏览器进行访问？';
  showAlertDialog('提示', question, [confirmButton('确定', open), cancelButton(done)], false, done);
}
