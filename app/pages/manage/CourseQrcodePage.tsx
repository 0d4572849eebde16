/*
 * Turns the address for joining a course into a large QR code, with the course number below it as
 * selectable text. The course comes from the route parameters, so the page needs nothing from the
 * store.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { ScrollView, StyleSheet } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { Header, MainTitle, PageContainer, Title } from '#/components';
import { QrCode } from '#/components/pictures/QrCode';
import { joinAddress } from '#/domain/joining';
import { getApiPrefix } from '#/net/prefix';
import type { Routes } from '#/session/routes';

/** Others join the course by reading this code with the app. */
export default function CourseQrcodePage({ route }: NativeStackScreenProps<Routes, 'courseQrcode'>) {
  const { item } = route.params;
  return (
    <PageContainer>
      <Header title="加入课程" />
      <ScrollView contentContainerStyle={styles.page}>
        <MainTitle title="请用OrviaAPP扫码加入课程" />
        <QrCode text={joinAddress(getApiPrefix('base_homepage'), item)} size={300} background={colors.BG} />
        <Title selectable title={`课程编号：${item.key ?? ''}`} />
      </ScrollView>
    </PageContainer>
  );
}

/**
 * `flexGrow` stretches the content to the height of the screen, which centring needs; taller
 * content can still scroll.
 */
const styles = StyleSheet.create({
  page: { flexGrow: 1, justifyContent: 'center', alignItems: 'center', gap: 24, padding: sizes.WarpRowDistance },
});
