/*
 * Lets the user report a problem with the resource in the route's parameters. Ticked problems and
 * the text live in one form state, while `useAttachment` keeps the file and its upload. `send`
 * checks these in order, builds a title from the problems and the resource's name, and submits
 * everything. The screen closes only after a successful answer, so a failed report can be sent
 * again.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { Keyboard, ScrollView, StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import {
  Button,
  CheckCircleItem,
  CustomTextArea,
  Desc,
  FilePickerGrid,
  FormGrid,
  Header,
  PageContainer,
  Title,
  useForm,
  useSubmit,
  useUnsaved,
} from '#/components';
import { truncate } from '#/domain/validate';
import { ensure, limitText } from '#/feedback/checks';
import { toast_info } from '#/feedback/toast';
import { submitUserFeedback } from '#/parts/report/feedback';
import { useAttachment } from '#/parts/report/useAttachment';
import { currentScreen } from '#/session/navigation';
import type { Routes } from '#/session/routes';

/**
 * Each text is the label, the React key and the value that ends up in the report's title, so the
 * texts must stay distinct, and rewording one changes what is reported.
 */
const PROBLEMS = [
  '界面操作卡顿',
  '一直处于缓冲状态',
  '黑屏无法播放',
  '资源加载失败',
  '播放时卡顿',
  '资源无法正常显示',
  '没有声音，画面正常',
  '其他',
];
const MAX_CONTENT_LENGTH = 400;
const MAX_FEEDBACK_TITLE_LENGTH = 255;

/** Reports a problem with a resource. */
export default function ProblemPage({ route }: NativeStackScreenProps<Routes, 'problem'>) {
  const { item } = route.params;
  const [{ problems, content }, setField] = useForm({ problems: [] as string[], content: '' });
  // Untouched input doesn't count as unsaved; one tick or one character does, even a space.
  useUnsaved(problems.length > 0 || content !== '');
  const attachment = useAttachment();
  const { busy, submit } = useSubmit();

  // A newly ticked problem goes to the end, so the title lists the problems in the order of
  // ticking, not in that of `PROBLEMS`.
  const tick = (problem: string, ticked: boolean) =>
    setField('problems')(ticked ? [...problems, problem] : problems.filter((other) => other !== problem));
  const send = () => {
    Keyboard.dismiss();
    // The checks run from left to right and stop at the first that fails, so the user gets one
    // message at a time. Text of blanks alone counts as empty, though the content is sent
    // untrimmed. A running upload blocks sending, because `attachment.id` would not yet belong to
    // the picked file.
    const ready =
      ensure(problems.length > 0, '请选择问题类型') &&
      ensure(content.trim() !== '', '请填写问题内容') &&
      ensure(!attachment.busy, '正在上传文件...', toast_info);
    if (!ready) return;
    // Taken before the request starts, so that the answer closes this form and not a screen that
    // was opened meanwhile.
    const screen = currentScreen();
    // Two ticks on a film give `黑屏无法播放、播放时卡顿：导数的几何意义.mp4`; many ticks or a long name could exceed
    // the limit, so the result is cut.
    const title = truncate(`${problems.join('、')}：${item.name}`, MAX_FEEDBACK_TITLE_LENGTH);
    submit(async () => {
      const answer = await submitUserFeedback({ title, content, phone: '', attachmentId: attachment.id });
      // Without a successful answer the screen stays open and the input is kept.
      if (answer?.success) screen.close();
    });
  };

  return (
    <PageContainer busy={busy}>
      <Header title="问题反馈" />
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.form}>
        <FormGrid title="请帮助我们改进体验" isRequired style={styles.block}>
          {PROBLEMS.map((problem) => (
            <CheckCircleItem
              key={problem}
              isCircle={false}
              checked={problems.includes(problem)}
              onPress={(ticked) => tick(problem, ticked)}
              style={styles.problem}
            >
              <Title title={problem} style={styles.name} />
            </CheckCircleItem>
          ))}
        </FormGrid>
        <FormGrid title="请填写内容，帮助我们打造更好的体验" isRequired style={styles.block}>
          <CustomTextArea
            height={160}
            placeholder="请详细描述您的问题，包含问题发生环节、您的主要需求等。为了更便捷定位您的问题，您也可以附上问题截图或录屏!"
            value={content}
            onChangeText={(text) => setField('content')(limitText(text, MAX_CONTENT_LENGTH, '内容不超过400个字'))}
          />
          <Desc text={`${content.length}/${MAX_CONTENT_LENGTH}`} style={styles.count} />
        </FormGrid>
        <FormGrid title="上传附件" style={styles.block}>
          <FilePickerGrid uploadFile={attachment.uploadFile} onChange={attachment.onChange} />
        </FormGrid>
      </ScrollView>
      <View style={styles.foot}>
        <Button text="确定" style={styles.submit} busy={busy} onPress={send} />
      </View>
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  form: { padding: sizes.WarpRowDistance, gap: sizes.WarpRowDistance },
  block: { padding: sizes.WarpRowDistance, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
  problem: { minHeight: sizes.Touch, justifyContent: 'flex-start' },
  name: { flex: 1 },
  count: { marginTop: 6, textAlign: 'right' },
  foot: { padding: sizes.WarpRowDistance },
  submit: { height: 44 },
});
