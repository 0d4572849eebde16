import { Camera } from 'expo-camera';

/** Requests the permission for the camera. Returns why it can't be used, or an empty text. */
export async function whyNoCamera() {
  const { granted } = await Camera.requestCameraPermissionsAsync();
  return granted ? '' : '没有使用相机的权限，请在系统设置中允许';
}
