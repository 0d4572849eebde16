/*
 * Asks for the camera and returns the reason it can't be used, telling a refused permission from a
 * missing device.
 */
import { Camera } from 'expo-camera';

export async function whyNoCamera() {
  if (!navigator.mediaDevices) return '浏览器只在安全连接（https）的网页中提供相机';
  const { granted } = await Camera.requestCameraPermissionsAsync();
  if (granted) return '';
  const devices = await navigator.mediaDevices.enumerateDevices();
  const hasOne = devices.some(({ kind }) => kind === 'videoinput');
  return hasOne ? '没有使用相机的权限，请在浏览器中允许' : '没有找到可用的相机';
}
