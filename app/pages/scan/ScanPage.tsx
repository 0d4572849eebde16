import { useFocusEffect, useIsFocused } from '@react-navigation/native';
import { useEffect, useRef, useState } from 'react';
import { StyleSheet, Vibration } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import {
  Desc,
  HEADER_TYPE,
  Header,
  IconButton,
  LoadingView,
  PageContainer,
  useLatestCallback,
  useTimeout,
} from '#/components';
import { CustomCamera } from '#/components/webview/CustomCamera';
import { isVisitor } from '#/domain/roles';
import type { ScannedCode } from '#/domain/scanned';
import { withSpinner } from '#/feedback/toast';
import { checkInByScan } from '#/flows/checkIn';
import { queryCourse } from '#/flows/course/queryCourse';
import { toOpenScanLink } from '#/flows/open';
import { scanFromAlbum, toastUnreadable } from '#/flows/scan/album';
import { cameraScanDialog } from '#/flows/scan/notices';
import { openScanned } from '#/flows/scan/openLink';
import { QMApi } from '#/net/api';
import { showCourse } from '#/parts/course/showCourse';
import { useJoinCourse } from '#/parts/course/useJoinCourse';
import { currentScreen, push } from '#/session/navigation';

/** The pause before the next code is handled, since the camera reports the same one many times a second. */
const RESCAN_DELAY_MS = 2000;

/** Scans codes with the camera or from a picture, and handles one at a time. */
export default function ScanPage() {
  const [showCamera, setShowCamera] = useState(false);
  const isFocused = useIsFocused();
  const isHandling = useRef(false);
  const startTimeout = useTimeout();
  const resumeScanning = useLatestCallback(() => {
    // When the page opens, it can scan already. A timeout that starts then would end while the user answers the first
    // code, and enable scanning too early.
    if (!isHandling.current) return;
    startTimeout(() => {
      isHandling.current = false;
    }, RESCAN_DELAY_MS);
  });
  const { join, form } = useJoinCourse(resumeScanning);
  useEffect(() => {
    const start = () => setShowCamera(true);
    void cameraScanDialog(start, start);
  }, []);
  useFocusEffect(resumeScanning);
  const lastRead = useRef<string>(undefined);
  /** The code from which the user has come back: it opens nothing until it has been out of sight for a while. */
  const ignored = useRef<string>(undefined);
  const startForgetting = useTimeout();
  const ignore = (text?: string) => {
    ignored.current = text;
    startForgetting(() => {
      ignored.current = undefined;
    }, RESCAN_DELAY_MS);
  };

  const checkIn = async (code: ScannedCode) => {
    const screen = currentScreen();
    if (await withSpinner(() => checkInByScan(code))) screen.close();
    else resumeScanning();
  };
  /** The code may be older than the way in which its course can be joined now. */
  const joinCourse = async (group_id: string) => {
    const screen = currentScreen();
    const answer = await withSpinner(() => queryCourse({ group_id }));
    if (!answer?.success || !screen.isOnTop()) return resumeScanning();
    if (isVisitor(answer.data.role)) return join(answer.data);
    showCourse(answer.data);
    resumeScanning();
  };
  const scanLogin = async (indCode: string) => {
    const screen = currentScreen();
    const answer = await withSpinner(() => QMApi.scanLoginCodeConfirm({ indCode }));
    if (answer?.success && screen.isOnTop()) return push('scanLogin', { indCode, title: '扫码登录' });
    resumeScanning();
  };
  const handleCode = (code: ScannedCode) => {
    const { qrtype, register_id, group_id, key } = code;
    if (qrtype === 'SIGNIN' && register_id) return void checkIn(code);
    if (qrtype === 'JOIN_GROUP' && group_id) return void joinCourse(group_id);
    if (qrtype === 'LOGIN_BY_SCAN' && key) return void scanLogin(key);
    toastUnreadable();
    resumeScanning();
  };

  const onRead = async (text: string) => {
    if (isHandling.current) return;
    isHandling.current = true;
    lastRead.current = text;
    Vibration.vibrate(200);
    const scanned = await openScanned(text, currentScreen().isOnTop);
    if (scanned.kind === 'code') return handleCode(scanned.code);
    if (scanned.kind === 'other') return toOpenScanLink(text, '', resumeScanning);
    if (scanned.kind === 'unreadable') toastUnreadable();
    resumeScanning();
  };

  const onCamera = (text: string) => (text === ignored.current ? ignore(text) : void onRead(text));
  const readPicture = () => void scanFromAlbum((text) => void onRead(text));

  return (
    <PageContainer style={styles.page}>
      {showCamera && isFocused && (
        <CustomCamera onReadCode={onCamera} onReady={() => ignore(lastRead.current)} onAlbum={readPicture}>
          <Desc text="支持手动放大/手动定位焦点" style={styles.hint} />
        </CustomCamera>
      )}
      <Header title="扫一扫" type={HEADER_TYPE.SCAN}>
        <IconButton icon="image_file" label="从相册中选择" color={colors.WHITE} onPress={readPicture} />
      </Header>
      {!showCamera && <LoadingView />}
      {form}
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  page: { backgroundColor: colors.BLACK },
  hint: { marginTop: 'auto', marginBottom: 60, textAlign: 'center', fontSize: sizes.TitleFont, color: colors.WHITE },
});
