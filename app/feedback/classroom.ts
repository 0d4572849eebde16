import { closeClass } from '#/session/navigation';
import { interrupt, proceed } from './dialog';
import { toast_fail } from './toast';

/** The live class is over: whoever is in it leaves, however they close the message. */
export const tellClassEnded = () => interrupt('课堂已关闭', [proceed('确定', closeClass)], closeClass);

/** The store knows of no class where one should be. */
export const tellNoClass = () => toast_fail('检测到当前课堂异常，请刷新后再尝试');
