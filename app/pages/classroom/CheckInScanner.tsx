import { useRef } from 'react';
import { StyleSheet, Vibration, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { Desc, IconButton, MainTitle, useTimeout } from '#/components';
import { CustomCamera } from '#/components/webview/CustomCamera';
import { withSpinner } from '#/feedback/toast';
import { scanFromAlbum } from '#/flows/scan/album';
import { DarkLayer } from './DarkLayer';

/** The camera reports the same code many times a second. After this pause it may be sent again, if its response was lost. */
const RESCAN_DELAY_MS = 2000;

type CheckInScannerProps = {
  /** called with one code at a time */
  onRead: (text: string) => Promise<void>;
  onClose: () => void;
};

/** The student scans the code that the teacher shows, or picks a picture of it. */
export function CheckInScanner({ onRead, onClose }: CheckInScannerProps) {
  const isReading = useRef(false);
  const startTimeout = useTimeout();
  const read = async (text: string) => {
    if (isReading.current || !text.trim()) return;
    isReading.current = true;
    Vibration.vibrate(200);
    await withSpinner(() => onRead(text));
    startTimeout(() => {
      isReading.current = false;
    }, RESCAN_DELAY_MS);
  };
  const readPicture = () => void scanFromAlbum((text) => void read(text));
  return (
    <DarkLayer label="扫码签到" onClose={onClose}>
      <CustomCamera onReadCode={(text) => void read(text)} onAlbum={readPicture}>
        <Desc text="支持手动放大/手动定位焦点" style={styles.hint} />
      </CustomCamera>
      <View style={styles.foot}>
        <View style={styles.line}>
          <MainTitle title="请扫描签到二维码" style={styles.word} />
          <IconButton
            icon="image_file"
            label="从相册中选择"
            size={sizes.BigMoreIcon}
            color={colors.WHITE}
            onPress={readPicture}
          />
        </View>
      </View>
    </DarkLayer>
  );
}

const styles = StyleSheet.create({
  foot: { ...baseStyles.column_hc, marginTop: 'auto', marginBottom: 92 },
  line: { ...baseStyles.row_vc, gap: 8 },
  word: { color: colors.WHITE },
  hint: { marginTop: 'auto', marginBottom: 60, textAlign: 'center', fontSize: sizes.TitleFont, color: colors.WHITE },
});
