/*
 * Builds the starting app versions, patches, notices and attachments that seedSchool puts into the
 * school's data. Both seeds are functions, so a new school gets objects of its own, with dates
 * counted from the moment of the call. The notice and the attachment list are built from the same
 * two descriptions and agree on ids, names and types.
 */
import { daysFromNow } from './courses';
import type { Attachment } from './schools';

/**
 * Spread into both the attachment list and the notice, so a changed id or filename reaches both.
 */
const plan = { id: 'plan', filename: '维护安排.pdf', mimetype: 'application/pdf' };
/**
 * Dated a day after the plan in the notice: -2 against -3 days.
 */
const poster = { id: 'poster', filename: '通知海报.png', mimetype: 'image/png' };

/** Files that came with the notices; the demo ones are copies of others. */
export const seedAttachments = (): Attachment[] => [
  { ...plan, ossEndpoint: '', ossUrl: 'files/quote-math-plan' },
  { ...poster, ossEndpoint: '', ossUrl: 'files/quote-doc-picture' },
];

/** Versions, patches and urgent notices for all apps. At first, there is nothing new. */
export const seedSystemRecords = () => ({
  versions: ['android', 'ios'].map((id) => ({
    id,
    version_code: 1,
    version_name: '1.1.0',
    update_log: '课堂签到更快#修复了消息重复提醒的问题#',
    download_url: 'https://example.com/orvia.apk',
    is_forced: false,
  })),
  patches: [
    {
      id: 'patch',
      offered: false,
      name: '1.0.1',
      description: '修复了部分手机无法播放音频的问题',
      metaInfo: JSON.stringify({ update_log: '修复音频播放#优化启动速度' }),
      expired: false,
      downloadUrl: 'https://example.com/orvia.apk',
      size: 4000,
    },
  ],
  notices: [
    {
      id: 'notice',
      title: '教学平台停机维护通知',
      content: `<p>各位老师、同学：</p>
        <p>　　教学平台将于<b>本周六22:00至次日6:00</b>进行停机维护，期间：</p>
        <ol><li>课程资源<span style="color:#FF4040">无法访问</span>；</li><li>已发布任务的截止时间顺延一天。</li></ol>
        <p>详情请见<a href="https://example.com/notice">维护公告</a>。</p>`,
      endTime: daysFromNow(-1),
      attachmentInfoList: [
        { ...plan, addtime: daysFromNow(-3) },
        { ...poster, addtime: daysFromNow(-2) },
      ],
    },
  ],
});
