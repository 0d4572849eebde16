/*
 * Checks the text that `t` makes of a key and its values: 0 is filled in like any other value,
 * `$&` stays as written although `String.replace` gives it a meaning, and a key may end in a list
 * position or in `false`.
 */
import { type TextKey, t } from './t';

test.each<[string, TextKey, Record<string, string | number>, string]>([
  [
    'fills every place',
    'home:renderContent.ReviewSpace.sub_page.courseReviewDetail.renderReviewInfo.text3',
    { time1: '05-01', time2: 0 },
    '初评阶段起止时间：05-01 ~ 0',
  ],
  [
    'takes a value as it is',
    'home:renderContent.SupervisionSpace.onShowCourseDetail.title',
    { siteName: '$& <b>' },
    '$& <b>-课程建设情况',
  ],
  ['reads a list by position', 'home:renderContent.TeachingSpace.onFuncClick.2', {}, '发现'],
  ['reads by yes and no', `mine:sub_page.user_edit.handle_enter_mobile_update.is_exist.${false}`, {}, '绑定手机号'],
])('%s', (_, key, values, text) => {
  expect(t(key, values)).toBe(text);
});
