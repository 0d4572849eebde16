import type { NativeStackNavigationProp } from '@react-navigation/native-stack';
import type { ReactElement } from 'react';
import type { IconName } from '#/assets/icons';
import type { Routes } from '#/session/routes';

/** An icon: its name, what draws it, or the drawn icon itself. */
export type IconPropTypes = IconName | ((props: { size?: number; color?: string }) => ReactElement) | ReactElement;

/** A screen's own handle on the navigator. */
export type NavigationPropTypes = NativeStackNavigationProp<Routes>;
