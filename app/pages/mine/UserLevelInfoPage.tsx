/*
 * Lists the limits of the user's level, read from the user record in the store without a request
 * of its own. A table pairs each limit with the function that formats it, and the page turns the
 * table into rows without arrows.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { ScrollView, StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { sizes } from '#/assets/theme';
import { Header, PageContainer, Rows, SettingItem } from '#/components';
import { transFileSizeGByM } from '#/domain/capacity';
import { t } from '#/i18n/t';
import type { Routes } from '#/session/routes';
import type { RootState } from '#/state';

const countText = (count: number) => `${count}个`;
/**
 * The position selects the title, so `perFileSize` at index 1 is shown under `items.1.title`;
 * reordering needs the translations to follow. `as const` keeps the field names literal, so that
 * they can index the capacity record with type checks.
 */
const quotas = [
  { field: 'selfCreateSiteCount', format: countText },
  { field: 'perFileSize', format: transFileSizeGByM },
  { field: 'totalFileSize', format: transFileSizeGByM },
  { field: 'perVideoFileSize', format: transFileSizeGByM },
  { field: 'totalVideoFileSize', format: transFileSizeGByM },
  { field: 'documentFileCount', format: countText },
  { field: 'perSiteFileCount', format: countText },
] as const;

/** The user's limits for files and courses. */
export default function UserLevelInfoPage({ route }: NativeStackScreenProps<Routes, 'userLevelInfo'>) {
  // A missing record or a missing limit is shown as 0, so a count row then reads 0个.
  const capacity = useSelector(({ auth }: RootState) => auth.user.fileCapacity);
  return (
    <PageContainer>
      <Header title={route.params?.title} />
      <ScrollView contentContainerStyle={styles.page}>
        <Rows>
          {quotas.map(({ field, format }, item) => (
            <SettingItem
              key={field}
              title={t(`mine:sub_page.user_edit.sub_page.level_info.render_content.items.${item}.title`)}
              isBold={false}
              arrow={false}
              extra={format(capacity?.[field] ?? 0)}
            />
          ))}
        </Rows>
      </ScrollView>
    </PageContainer>
  );
}

const styles = StyleSheet.create({ page: { padding: sizes.WarpRowDistance } });
