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
  /** called repeatedly, as long as the camera sees a code */
  onReadCode?: (code: string) => void;
  /** called when the camera has started, which may take seconds */
  onReady?: () => void;
  /** offered where the camera can't be used: reads a code from a picture */
  onAlbum?: () => void;
  /** drawn over the camera's picture */
  children?: ReactNode;
};

const CODES: BarcodeType[] = ['qr', 'ean13', 'ean8', 'upc_a', 'upc_e', 'code128', 'code39', 'pdf417', 'datamatrix'];

/**
 * A camera that reads QR codes and barcodes, or shows why it can't be used.
 * Not exported from the index, since the first screens don't need its libraries.
 */
export function CustomCamera(props: CustomCameraProps) {
  const { style = StyleSheet.absoluteFill, onReadCode = () => {}, onReady, onAlbum, children } = props;
  /** undefined while checking, and empty if the camera works */
  const [problem, setProblem] = useState<string>();
  // In browsers the camera keeps the first handler that it gets.
  const onCode = useLatestCallback(onReadCode);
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
        onBarcodeScanned={({ data }) => onCode(data ?? '')}
        onCameraReady={onReady}
        onMountError={() => setProblem('相机可能正被其他应用使用')}
      />
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ button: { width: 160, marginTop: 16 } });
