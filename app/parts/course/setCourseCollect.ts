/*
 * Sends the wanted collected state and picks the success toast to match.
 */
import { toastSuccess } from '#/feedback/toast';
import { QMApi } from '#/net/api';

export const setCourseCollect = (siteId: string, collected: boolean) =>
  toastSuccess(QMApi.groupCollect({ siteId, status: collected }), collected ? '收藏成功!' : '取消收藏成功!');
