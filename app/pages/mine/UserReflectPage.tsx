/*
 * Collects feedback with a title, a text, an optional phone number and an attachment, and submits
 * it. One table describes the three text fields, and both the rendering and the moderation read
 * their limits from it. Submitting first checks the input on the device, then has title and text
 * moderated, and sends the form only if the page is still on top. The attachment uploads
 * separately, and only its id goes along.
 */
import { Keyboard, ScrollView, StyleSheet } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import {
  BarButton,
  BottomBar,
  CustomTextArea,
  Desc,
  FilePickerGrid,
  FormGrid,
  Header,
  PageContainer,
  useForm,
  useSubmit,
  useUnsaved,
} from '#/components';
import { truncate } from '#/domain/validate';
import { ensure, limitText } from '#/feedback/checks';
import { toast_info } from '#/feedback/toast';
import { t } from '#/i18n/t';
import { passesModeration } from '#/net/moderation';
import { submitUserFeedback } from '#/parts/report/feedback';
import { useAttachment } from '#/parts/report/useAttachment';
import { currentScreen } from '#/session/navigation';

/**
 * `item` is the field's number in the translations, and `max` counts UTF-16 units. The messages
 * are looked up once, when the module loads, so the translations must be available by then. Their
 * numbers do not follow the order of the fields: the title uses toast2, the content toast1.
 */
const fields = {
  title: { item: 0, max: 255, height: 64, tooLong: t('mine:sub_page.user_reflect.handle_input_change.toast2') },
  content: { item: 1, max: 500, height: 160, tooLong: t('mine:sub_page.user_reflect.handle_input_change.toast1') },
  phone: { item: 2, max: 255, height: 64, tooLong: t('mine:sub_page.user_reflect.handle_input_change.toast3') },
} as const;
type Field = keyof typeof fields;
const name = (item: number) => t(`mine:sub_page.user_reflect.render_content.items.${item}.title`);

/** A form to send feedback to the platform. */
export default function UserReflectPage() {
  const [form, setField] = useForm({ title: '', content: '', phone: '' });
  useUnsaved(form.title !== '' || form.content !== '' || form.phone !== '');
  const attachment = useAttachment();
  const { busy, submit } = useSubmit();

  // Moderation may hand back a filtered text, which replaces the input. It is cut to the field's
  // limit because a replacement can be longer than what it replaces, and this path bypasses the
  // limit applied while typing.
  const isClean = (field: Field) => {
    const { item, max } = fields[field];
    return passesModeration(form[field], name(item), (filtered) => setField(field)(truncate(filtered, max)));
  };
  const send = async () => {
    // Taken before the first `await`, so that the later checks and the closing refer to this form.
    // The title and the content are moderated one after the other, and a refused title spares the
    // second check.
    const screen = currentScreen();
    // Leaving the form during these checks cancels the feedback.
    if (!(await isClean('title')) || !(await isClean('content')) || !screen.isOnTop()) return;
    const answer = await submitUserFeedback({ ...form, attachmentId: attachment.id });
    // Without a success the form stays open and keeps the input for another try.
    if (answer?.success) screen.close();
  };
  const onSubmit = () => {
    Keyboard.dismiss();
    // The phone number is not checked, as it is optional. The upload comes last and uses an info
    // message, since waiting is enough to resolve it; sending earlier could leave out the
    // attachment's id.
    const isReady =
      ensure(form.title.trim() !== '', t('mine:sub_page.user_reflect.handle_submit_reflect.toast1')) &&
      ensure(form.content.trim() !== '', t('mine:sub_page.user_reflect.handle_submit_reflect.toast2')) &&
      ensure(!attachment.busy, t('mine:sub_page.user_reflect.handle_file_upload_change.toast2'), toast_info);
    if (isReady) submit(send);
  };

  const renderField = (field: Field) => {
    const { item, max, height, tooLong } = fields[field];
    // Always the length of the content, whichever field is rendered, but only the content's
    // counter shows it.
    const { length } = form.content;
    return (
      <FormGrid
        title={name(item)}
        isRequired={field !== 'phone'}
        extra={
          field === 'content' && (
            <Desc text={t('mine:sub_page.user_reflect.render_content.items.1.extra', { length })} />
          )
        }
        style={styles.block}
      >
        <CustomTextArea
          height={height}
          placeholder={t(`mine:sub_page.user_reflect.render_content.items.${item}.placeholder`)}
          value={form[field]}
          onChangeText={(text) => setField(field)(limitText(text, max, tooLong))}
        />
      </FormGrid>
    );
  };
  // `handled` lets a tap on a control inside the scroll view take effect while the keyboard is
  // open, instead of being spent on closing it.
  return (
    <PageContainer busy={busy}>
      <Header title={t('mine:sub_page.user_reflect.render.header_title')} />
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.form}>
        {renderField('title')}
        {renderField('content')}
        {renderField('phone')}
        <FormGrid title={name(3)} style={styles.block}>
          <FilePickerGrid uploadFile={attachment.uploadFile} onChange={attachment.onChange} />
        </FormGrid>
      </ScrollView>
      <BottomBar>
        <BarButton text={t('mine:sub_page.user_reflect.render.btn')} busy={busy} onPress={onSubmit} />
      </BottomBar>
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  form: { padding: sizes.WarpRowDistance, gap: sizes.WarpRowDistance },
  block: { padding: sizes.WarpRowDistance, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
});
