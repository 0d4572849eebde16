import type { NativeStackNavigationProp } from '@react-navigation/native-stack';
import type { ReactElement } from 'react';
import type { IconName } from '#/assets/icons';
import type { Routes } from '#/session/routes';

/** An icon: its name, its component, or the rendered icon. */
export type IconPropTypes = IconName | ((props: { size?: number; color?: string }) => ReactElement) | ReactElement;

/** The `navigation` prop of a screen. */
export type NavigationPropTypes = NativeStackNavigationProp<Routes>;
