import { Camera } from 'expo-camera';

/** Asks for the camera. Gives the reason why it can't be used, if there is one. */
export async function whyNoCamera() {
  const { granted } = await Camera.requestCameraPermissionsAsync();
  return granted ? '' : '没有使用相机的权限，请在系统设置中允许';
}
