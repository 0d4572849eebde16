import { ordersTo } from './orders';

/** The school that belongs to this test file. */
export const school = ordersTo(process.env.EXPO_PUBLIC_SCHOOL ?? '');
