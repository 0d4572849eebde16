import { toast_fail, toast_info } from './toast';

/* Toasts for what can't be opened or done. */

export const toastForbidden = () => toast_info('没有权限访问此资源');
export const toastDeleted = () => toast_info('未找到目标资源，可能文件被已删除或任务被撤销');
/** The screen shows a resource that the server has deleted. */
export const toastOutdated = () => toast_fail('资源已不存在，请刷新后操作');
export const toastNoViewer = () => toast_fail('移动客户端暂不支持打开此类型文件');
export const toastNoUpload = () => toast_fail('当前设备不支持该类文件的上传');
export const toastOnlyOnWeb = (feature: string) => toast_info(`移动端暂未开放${feature}功能，请去web端查看。`);
