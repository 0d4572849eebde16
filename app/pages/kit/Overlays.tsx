/*
 * Lays out samples of what appears above a page: dialogs, toasts, pickers, a keypad and drawers,
 * followed by countdowns and a notice ticker. They are opened in three ways: by calling a feedback
 * function, by setting state that renders the dialog, or by calling a method on a ref. Several
 * answers end up in one text, shown in the title of the first section, so that a callback can be
 * seen to have run.
 */
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors } from '#/assets/theme';
import {
  Button,
  CustomDatePicker,
  type CustomDatePickerRef,
  CustomInput,
  CustomKeyboardModal,
  type CustomKeyboardModalRef,
  DialogBody,
  DialogButton,
  DialogButtons,
  DialogCard,
  DialogText,
  DrawerModal,
  ModalCard,
  ScrollVerticalView,
  TimeCountdown,
  TimeMillCountdown,
  Title,
  UpdateTitleModal,
  type UpdateTitleModalRef,
  useAppSize,
} from '#/components';
import { cancelButton, confirmButton, showAlertDialog } from '#/feedback/dialog';
import { toast_fail, toast_info, toast_loading, toast_success } from '#/feedback/toast';
import { whileUploading } from '#/feedback/uploads';
import { wait } from '#/platform/wait';
import { Section, Wrap } from './Section';

/**
 * The const assertion keeps the four literal names, from which the state types below are derived;
 * without it they would widen to string. The names also serve as button captions and as the
 * drawer's placement.
 */
const PLACES = ['left', 'right', 'top', 'bottom'] as const;

/**
 * The dialog samples vary the number and length of the answers: one, two, three, a menu of four,
 * and twenty chapters followed by cancel. The long text repeats one line forty times, to try
 * scrolling.
 */
export function Overlays() {
  // These three overlays stay mounted and are opened through their refs. The optional call does
  // nothing while a ref is still null, which it is before the first mount.
  const title = useRef<UpdateTitleModalRef>(null);
  const date = useRef<CustomDatePickerRef>(null);
  const keypad = useRef<CustomKeyboardModalRef>(null);
  // Written by the delete dialog, the renaming, the date picker and the keypad. The keypad uses
  // updater functions, so quick presses build on one another: 1 and 2 give 12, and delete leaves
  // 1. Deleting from an empty text leaves it empty. A rename or a date replaces the whole text.
  const [result, setResult] = useState('');
  // The side whose drawer is open, or undefined when none is. The drawer's change handler ignores
  // its argument and clears this, so it can close the drawer but not open it.
  const [drawer, setDrawer] = useState<(typeof PLACES)[number]>();
  // Kept apart from the open state because closing clears that one. The drawer thus keeps its side
  // and its width while it closes, instead of losing them at that moment.
  const [place, setPlace] = useState<(typeof PLACES)[number]>('left');
  // One value for both dialogs, so the card and the form cannot be shown together.
  const [shown, setShown] = useState<'card' | 'form'>();
  // Both dialogs use it for cancelling and for confirming alike, so the text typed into the form
  // is not kept.
  const close = () => setShown(undefined);
  // Sizes the drawers at the left and right to 60% of the window, which is 240 for a width of 400.
  // Those at the top and bottom get no width here.
  const { width } = useAppSize();

  // Builds a button, not an overlay; the handler runs on the press. The caption is also the key,
  // which the mapped drawer buttons need, so captions within that list must differ.
  const open = (text: string, onPress: () => void) => (
    <Button key={text} text={text} ghost style={styles.button} onPress={onPress} />
  );
  return (
    <>
      <Section title={`对话框 showAlertDialog ${result}`}>
        <Wrap>
          {open('询问', () =>
            showAlertDialog('提示', '是否确定删除《高等数学》？删除后不能恢复。', [
              cancelButton(),
              { text: '确定', style: { color: colors.RED }, onPress: () => setResult('已删除') },
            ]),
          )}
          {open('告知', () => showAlertDialog('', '课程已归档，只能查看。', [confirmButton('知道了')]))}
          {open('长文', () =>
            showAlertDialog('用户须知', '请遵守课堂纪律，爱护公共财物，按时提交作业。\n'.repeat(40), [
              cancelButton(),
              { text: '同意' },
            ]),
          )}
          {open('长菜单', () =>
            showAlertDialog('移动到', '', [
              ...Array.from({ length: 20 }, (_, index) => ({ text: `第${index + 1}章` })),
              cancelButton(),
            ]),
          )}
          {open('菜单', () =>
            showAlertDialog('', '', [{ text: '重命名' }, { text: '移动到' }, { text: '删除' }, cancelButton()]),
          )}
          {open('三个回答', () =>
            showAlertDialog('请选择文件途径', '', [{ text: 'iCloud' }, { text: '相册' }, cancelButton()]),
          )}
        </Wrap>
      </Section>
      <Section title="对话框 DialogCard · ModalCard">
        <Wrap>
          {open('对话框', () => setShown('card'))}
          {open('小表单', () => setShown('form'))}
        </Wrap>
        {shown === 'card' && (
          <DialogCard title="分享课程" onClose={close}>
            <DialogBody>
              <DialogText text="课程号 26010001，同学可以用它找到课程。" />
            </DialogBody>
            <DialogButtons>
              <DialogButton secondary text="取消" onPress={close} />
              <DialogButton text="复制" onPress={close} />
            </DialogButtons>
          </DialogCard>
        )}
        {shown === 'form' && (
          <ModalCard title="新建标签" onCancel={close} onSubmit={close}>
            <CustomInput placeholder="请输入标签名称" autoFocus />
          </ModalCard>
        )}
      </Section>
      <Section title="提示 toast">
        <Wrap>
          {open('成功', () => toast_success('修改成功'))}
          {open('失败', () => toast_fail('当前设备不支持该类文件的上传'))}
          {open('文字', () => toast_info('请输入名字'))}
          {open('忙', () => toast_loading('正在上传文件...', 2))}
          {open('只转圈', () => toast_loading('', 2))}
          {open('上传', () => void whileUploading('报告.docx', () => wait(2000)))}
        </Wrap>
      </Section>
      <Section title="UpdateTitleModal · CustomDatePicker · CustomKeyboardModal · DrawerModal">
        <Wrap>
          {open('改名', () =>
            title.current?.show({ title: '重命名', placeholder: '请输入名字', name: '高等数学', maxLength: 255 }),
          )}
          {open('日期', () => date.current?.show({ title: '开始时间', field: 'start' }))}
          {open('日期和时间', () => date.current?.show({ title: '截止时间', field: 'end', mode: 'datetime' }))}
          {open('数字键盘', () => keypad.current?.showModel())}
          {PLACES.map((side) =>
            open(side, () => {
              // Both are set in the same press, and React applies them in one render, so the
              // drawer opens at the new side straight away.
              setPlace(side);
              setDrawer(side);
            }),
          )}
        </Wrap>
        <UpdateTitleModal ref={title} onChange={setResult} />
        <CustomDatePicker
          ref={date}
          onChange={(field, picked) => setResult(`${field} ${picked.toLocaleString('zh')}`)}
        />
        <CustomKeyboardModal
          ref={keypad}
          onSelect={(key) => setResult((text) => `${text}${key}`)}
          onDelete={() => setResult((text) => text.slice(0, -1))}
        />
        <DrawerModal open={Boolean(drawer)} placement={place} onOpenChange={() => setDrawer(undefined)}>
          <View style={[styles.drawer, (place === 'left' || place === 'right') && { width: width * 0.6 }]}>
            <Title title="侧边栏" />
          </View>
        </DrawerModal>
      </Section>
      <Section title="倒计时 TimeCountdown · TimeMillCountdown">
        <Wrap>
          <TimeCountdown time={90} />
          <TimeMillCountdown time={60000} textStyle={{ color: colors.BLUE }} />
        </Wrap>
      </Section>
      <Section title="公告 ScrollVerticalView">
        <ScrollVerticalView messages={['第一条通知', '第二条通知很长很长很长很长很长很长很长很长很长', '第三条通知']} />
      </Section>
    </>
  );
}

const styles = StyleSheet.create({ button: { paddingHorizontal: 14 }, drawer: { padding: 24 } });
