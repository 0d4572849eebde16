import { type BarcodeType, CameraView } from 'expo-camera';
import { type ReactNode, useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';
import { colors } from '#/assets/theme';
import { whyNoCamera } from '#/platform/camera';
import { prepareDecoder } from '#/platform/decoder';
import { Button } from '../basics/Button';
import { useLatestCallback } from '../hooks/useLatestCallback';
import { EmptyView } from '../lists/EmptyView';

type CustomCameraProps = {
  /** the whole parent by default */
  style?: StyleProp<ViewStyle>;
  /** called for every code that the camera reads, for as long as it sees it */
  onReadCode?: (code: string) => void;
  /** where there is no camera, codes may still come from pictures */
  onAlbum?: () => void;
  /** stands over what the camera sees */
  children?: ReactNode;
};

const CODES: BarcodeType[] = ['qr', 'ean13', 'ean8', 'upc_a', 'upc_e', 'code128', 'code39', 'pdf417', 'datamatrix'];

/**
 * The camera, reading codes. Where it can't be used, it says why.
 * Not in the kit's index: no screen of the start needs what it draws with.
 */
export function CustomCamera(props: CustomCameraProps) {
  const { style = StyleSheet.absoluteFill, onReadCode = () => {}, onAlbum, children } = props;
  /** nothing until it is known, and empty when all is well */
  const [problem, setProblem] = useState<string>();
  // In browsers the camera keeps the first handler that it gets.
  const read = useLatestCallback(onReadCode);
  useEffect(() => {
    Promise.all([whyNoCamera(), prepareDecoder()]).then(
      ([reason]) => setProblem(reason),
      (error) => {
        console.debug('no camera', error);
        setProblem('请稍后重试');
      },
    );
  }, []);
  if (problem === undefined) return null;
  if (problem)
    return (
      <View style={style}>
        <EmptyView title="无法使用相机" subTitle={problem} picture={null} color={colors.WHITE}>
          {onAlbum && <Button text="选择二维码图片" style={styles.button} onPress={onAlbum} />}
        </EmptyView>
      </View>
    );
  return (
    <View style={style}>
      <CameraView
        style={StyleSheet.absoluteFill}
        barcodeScannerSettings={{ barcodeTypes: CODES }}
        onBarcodeScanned={({ data }) => read(data ?? '')}
        onMountError={() => setProblem('相机可能正被其他应用使用')}
      />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ button: { width: 160, marginTop: 16 } });
