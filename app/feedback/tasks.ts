import { missingSetting } from '#/domain/taskSettings';
import { toast_info } from './toast';

/** Whether a task, or a section of it, can be sent; if not, a toast says what is missing. */
export function justQuesPublishSetting(...settings: Parameters<typeof missingSetting>) {
  const problem = missingSetting(...settings);
  if (problem) toast_info(problem);
  return !problem;
}
