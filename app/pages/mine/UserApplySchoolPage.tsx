import { useState } from 'react';
import { Keyboard, ScrollView, StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { colors, sizes } from '#/assets/theme';
import {
  BarButton,
  BottomBar,
  CustomInput,
  CustomTextArea,
  combineQueries,
  FailedLine,
  FormGrid,
  Header,
  ImagePickerGrid,
  PageContainer,
  Rows,
  SelectRow,
  SettingItem,
  useChanges,
  useForm,
  useQuery,
  useSubmit,
  useUnsaved,
} from '#/components';
import { isEmpty } from '#/domain/json';
import { ensure, limitText } from '#/feedback/checks';
import { showAlertDialog } from '#/feedback/dialog';
import { getDomainList } from '#/flows/schools';
import { t } from '#/i18n/t';
import { QMApi } from '#/net/api';
import type { RootState } from '#/state';
import { applyUserSchool, getOtherSchools } from './schoolPlaces';

type Picture = { id: string; url: string };
const MAX_REASON_LENGTH = 500;

const name = (item: number, desc = '') =>
  t(`mine:sub_page.user_edit.sub_page.school_update.sub_page.apply_school.render_content.items.${item}.title`, {
    desc,
  });
const hint = (item: 2 | 4) =>
  t(`mine:sub_page.user_edit.sub_page.school_update.sub_page.apply_school.render_content.items.${item}.placeholder`);

/** Applies to join another school. */
export default function UserApplySchoolPage() {
  const { userId = '', fileCapacity } = useSelector(({ auth }: RootState) => auth.user);
  const [form, setField, setForm] = useForm({
    schoolId: '',
    roleCode: '',
    student_number: '',
    domainCode: '',
    document: '',
    uploadImages: [] as Picture[],
  });
  const { schoolId, roleCode, student_number, document, uploadImages } = form;
  const [isUploading, setUploading] = useState(false);
  useUnsaved(!isEmpty(useChanges(form).changes) || isUploading);
  const userFields = userId ? { userId } : undefined;
  const schools = useQuery(getOtherSchools, userFields);
  const records = useQuery(QMApi.queryUserApplyIngSchool, userFields);
  const roles = useQuery(() => QMApi.queryRoleStuAndTeaList(), {});
  const domains = useQuery(getDomainList, schoolId ? { schoolId } : undefined);
  const { failed, retry } = combineQueries(schools, roles, domains);
  const domainCode = form.domainCode || domains.data?.[0]?.domainCode || '';
  const { busy, submit } = useSubmit();

  const apply = () =>
    applyUserSchool({
      document,
      picUrl: uploadImages.map(({ url }) => url.replace(/\?.*/s, '')).join(),
      schoolId,
      userId,
      roleCode,
      loginName: student_number,
      domainCode,
    });
  const onSubmit = () => {
    Keyboard.dismiss();
    const isFilled =
      ensure(
        schoolId !== '',
        t('mine:sub_page.user_edit.sub_page.school_update.sub_page.apply_school.handle_apply_school.toast1'),
      ) &&
      ensure(
        document.trim() !== '',
        t('mine:sub_page.user_edit.sub_page.school_update.sub_page.apply_school.handle_apply_school.toast2'),
      );
    if (!isFilled) return;
    const pending = records.data?.find((record) => record.schoolId === schoolId);
    if (!pending) return submit(apply);
    const { applyTime = '', schoolName = '' } = pending;
    const content = t(
      'mine:sub_page.user_edit.sub_page.school_update.sub_page.apply_school.handle_apply_school.modal.content',
      { applyTime, schoolName },
    );
    showAlertDialog('提示', content, [{ text: '知道了' }]);
  };
  const limit = (text: string) =>
    limitText(
      text,
      MAX_REASON_LENGTH,
      t('mine:sub_page.user_edit.sub_page.school_update.sub_page.apply_school.handle_input_change.toast'),
    );

  return (
    <PageContainer busy={busy}>
      <Header title={t('mine:sub_page.user_edit.sub_page.school_update.sub_page.apply_school.render.header_title')} />
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={styles.form}>
        <Rows>
          <SelectRow
            name={name(0)}
            isRequired
            placeholder="请选择"
            data={(schools.data ?? []).map(({ id, schoolName }) => ({ label: schoolName, value: id }))}
            value={schoolId}
            onValueChange={(id) => setForm((current) => ({ ...current, schoolId: id, domainCode: '' }))}
          />
        </Rows>
        <Rows>
          <SelectRow
            name={name(1)}
            placeholder="请选择"
            data={(roles.data ?? []).map(({ dicKey, dicValue }) => ({ label: dicValue, value: dicKey }))}
            value={roleCode}
            onValueChange={setField('roleCode')}
          />
          <SettingItem
            title={name(2)}
            arrow={false}
            extra={
              <CustomInput
                width={160}
                placeholder={hint(2)}
                value={student_number}
                onChangeText={setField('student_number')}
              />
            }
          />
          <SelectRow
            name={name(3)}
            placeholder="请选择"
            data={(domains.data ?? []).map((one) => ({ label: one.domainName, value: one.domainCode }))}
            value={domainCode}
            onValueChange={setField('domainCode')}
          />
        </Rows>
        {failed && <FailedLine onRetry={retry} />}
        <FormGrid title={name(4)} isRequired style={styles.block}>
          <CustomTextArea
            height={100}
            placeholder={hint(4)}
            value={document}
            onChangeText={(text) => setField('document')(limit(text))}
          />
        </FormGrid>
        <FormGrid title={name(5, uploadImages.length ? `（${uploadImages.length}）` : '')} style={styles.block}>
          <ImagePickerGrid
            maxNum={5}
            fileLimit={fileCapacity?.perFileSize}
            selectImages={uploadImages}
            onUpload={(picture) => setField('uploadImages')([...uploadImages, picture])}
            onBusy={setUploading}
            onDelete={({ id }) => setField('uploadImages')(uploadImages.filter((picture) => picture.id !== id))}
          />
        </FormGrid>
      </ScrollView>
      <BottomBar>
        <BarButton text="确定" busy={busy || isUploading} onPress={onSubmit} />
      </BottomBar>
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  form: { padding: sizes.WarpRowDistance, gap: sizes.WarpRowDistance },
  block: { padding: sizes.WarpRowDistance, borderRadius: sizes.MiddleRadius, backgroundColor: colors.WHITE },
});
