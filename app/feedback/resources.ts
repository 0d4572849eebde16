import { toast_fail, toast_info } from './toast';

/* Toasts for what can't be opened or done. */

export const tellForbidden = () => toast_info('没有权限访问此资源');
export const tellGone = () => toast_info('未找到目标资源，可能文件被已删除或任务被撤销');
/** The screen shows a resource that the server has deleted. */
export const tellOutdated = () => toast_fail('资源已不存在，请刷新后操作');
export const tellNoViewer = () => toast_fail('移动客户端暂不支持打开此类型文件');
export const tellNoUpload = () => toast_fail('当前设备不支持该类文件的上传');
export const tellOnlyOnWeb = (feature: string) => toast_info(`移动端暂未开放${feature}功能，请去web端查看。`);
