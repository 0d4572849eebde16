import { schoolControl } from './orders';

/** The local school of this test file. */
export const school = schoolControl(process.env.EXPO_PUBLIC_SCHOOL ?? '');
