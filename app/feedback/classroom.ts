import { closeClass } from '#/session/navigation';
import { proceed, showAlertDialog } from './dialog';

/** The live class is over: whoever is in it leaves, however they close the message. */
export const tellClassEnded = () =>
  showAlertDialog('提示', '课堂已关闭', [proceed('确定', closeClass)], false, closeClass);
