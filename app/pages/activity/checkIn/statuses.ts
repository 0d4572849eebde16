import type { IconName } from '#/assets/icons';

/** All attendance statuses, with their icons. */
export const STATUSES: { status: number; icon: IconName }[] = [
  { status: 1, icon: 'sign_status_1' },
  { status: 2, icon: 'sign_status_2' },
  { status: 3, icon: 'sign_status_3' },
  { status: 4, icon: 'sign_status_4' },
  { status: 5, icon: 'sign_status_5_7' },
  { status: 6, icon: 'sign_status_5_7' },
  { status: 7, icon: 'sign_status_5_7' },
  { status: 8, icon: 'sign_status_8' },
];
