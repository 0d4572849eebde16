/*
 * Reads the device's properties once, on import; a device of another type is neither phone nor
 * tablet.
 */
import * as Device from 'expo-device';

const { PHONE, TABLET } = Device.DeviceType;

export const isPhone = Device.deviceType === PHONE;
export const isTablet = Device.deviceType === TABLET;
export const { brand, modelName } = Device;
