import { type BarcodeType, Camera, CameraView } from 'expo-camera';
import { useEffect, useState } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';
import { prepareDecoder } from '#/platform/decoder';
import { useNewest } from '../hooks/useNewest';

type CustomCameraProps = {
  /** the whole parent by default */
  style?: StyleProp<ViewStyle>;
  /** called for every code that the camera reads, for as long as it sees it */
  onReadCode?: (code: string) => void;
};

const CODES: BarcodeType[] = ['qr', 'ean13', 'ean8', 'upc_a', 'upc_e', 'code128', 'code39', 'pdf417', 'datamatrix'];

/**
 * The camera, reading codes. Without the user's permission it shows nothing.
 * Not in the kit's index: no screen of the start needs what it draws with.
 */
export function CustomCamera({ style = StyleSheet.absoluteFill, onReadCode = () => {} }: CustomCameraProps) {
  const [isActive, setActive] = useState(false);
  // In browsers the camera keeps the first handler that it gets.
  const read = useNewest(onReadCode);
  useEffect(() => {
    Promise.all([Camera.requestCameraPermissionsAsync(), prepareDecoder()]).then(
      ([{ granted }]) => setActive(granted),
      (error) => console.debug('no camera', error),
    );
  }, []);
  if (!isActive) return null;
  return (
    <CameraView
      style={style}
      barcodeScannerSettings={{ barcodeTypes: CODES }}
      onBarcodeScanned={({ data }) => read(data ?? '')}
    />
  );
}
