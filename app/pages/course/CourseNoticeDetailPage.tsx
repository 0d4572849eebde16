/*
 * Serves as reader and as editor for one announcement: `mode` picks the plain text or the field,
 * and the presence of `item` decides whether publishing updates or adds. The text lives in local
 * state and is compared with the text at opening to detect unsaved changes. Publishing and
 * deleting both run through one `submit`, whose `busy` flag blocks the buttons meanwhile.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useRef, useState } from 'react';
import { Keyboard, ScrollView, StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { colors, sizes } from '#/assets/theme';
import { Button, CustomTextArea, Header, IconButton, PageContainer, Title, useSubmit, useUnsaved } from '#/components';
import { translateRichText } from '#/domain/richText';
import { judgeRoleHasCourseOperationWeight } from '#/domain/roles';
import { ensure, limitText } from '#/feedback/checks';
import { judgeGroupIsEnd } from '#/feedback/courses';
import { confirm, confirmRemoval } from '#/feedback/dialog';
import type { Routes } from '#/session/routes';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { addAnnouncement, delAnnouncement, updateAnnouncement } from './announcements';

/** Shows, creates or edits an announcement of the current course. */
export default function CourseNoticeDetailPage({ route }: NativeStackScreenProps<Routes, 'courseNoticeDetail'>) {
  const { mode, item, latest } = route.params;
  const course = useSelector(({ home }: RootState) => home.course);
  const mayEdit = judgeRoleHasCourseOperationWeight(useSelector(userRoleSelector));
  // Computed once, when the page opens, and never updated. It is the baseline for unsaved changes
  // and goes along as `opened`, so an update can tell whether someone else has changed the
  // announcement since.
  const [stored] = useState(() => translateRichText(item?.content));
  // Input passes through `limitText` before it gets here: pasting 501 characters leaves 500 and a
  // message.
  const [content, setContent] = useState(stored);
  useUnsaved(content !== stored);
  const { busy, submit } = useSubmit();
  /** Texts that were sent without a response: one of them may be published. */
  const { current: unconfirmed } = useRef<string[]>([]);
  const { id: group_id = '' } = course;

  const publish = () => {
    Keyboard.dismiss();
    // An ended course is refused first, before the text is looked at. Trimming serves the check
    // only: blanks alone are refused, but the text is sent as it was typed.
    if (judgeGroupIsEnd(course) || !ensure(content.trim() !== '', '课程公告内容不能为空')) return;
    const send = () =>
      submit(async () => {
        const answer = item
          ? await updateAnnouncement({ group_id, id: item.id, opened: stored, unconfirmed, content })
          : await addAnnouncement({ group_id, content, latest, unconfirmed });
        // Without an answer it is unknown whether the school stored the text. It is remembered so
        // that the next attempt can recognize it; the array is changed in place, because nothing
        // on screen depends on it.
        if (!answer) unconfirmed.push(content);
      });
    // Only a change needs confirmation, since students are notified again. A new announcement is
    // sent at once.
    if (item) confirm('提示', '公告发布后，学生会再次收到该公告', send, '继续发布');
    else send();
  };
  // Takes the item as an argument because the button exists only when there is one, which spares a
  // check for a missing id here.
  const remove = ({ id }: { id: string }) =>
    confirmRemoval('提示', '是否删除公告?', () => submit(() => delAnnouncement({ group_id, id })));

  return (
    <PageContainer busy={busy}>
      <Header title="课程公告">
        {mayEdit && item && (
          <IconButton
            icon="disk_delete"
            label="删除公告"
            color={colors.RED}
            disabled={busy}
            onPress={() => remove(item)}
          />
        )}
      </Header>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.page}>
        {mode === 'preview' ? (
          <Title selectable title={content.trimEnd() || '无'} style={styles.text} />
        ) : (
          <>
            <CustomTextArea
              placeholder="请输入公告..."
              height={240}
              style={styles.field}
              value={content}
              onChangeText={(text) => setContent(limitText(text, 500, '课程公告不能超过500个字符'))}
            />
            {mayEdit && <Button text="发布" busy={busy} style={styles.button} onPress={publish} />}
          </>
        )}
      </ScrollView>
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  page: { padding: sizes.WarpRowDistance, gap: sizes.WarpRowDistance },
  text: { padding: sizes.WarpRowDistance, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  field: { backgroundColor: colors.WHITE },
  button: { height: 44 },
});
