/*
 * Wraps one icon in a CustomPressable and names it with `aria-label`, since there is no text
 * inside to read out.
 */
import type { ComponentProps } from 'react';
import type { IconName } from '#/assets/icons';
import { colors, sizes } from '#/assets/theme';
import { AppIcon } from '../pictures/AppIcon';
import { CustomPressable } from './CustomPressable';
import { touchSlop } from './touchSlop';

type IconButtonProps = Omit<ComponentProps<typeof CustomPressable>, 'children' | 'aria-label'> & {
  icon: IconName;
  /** what it does, for screen readers */
  label: string;
  /**
   * Also decides the default touch area; a `hitSlop` from the caller replaces that, because `rest`
   * is spread last.
   */
  size?: number;
  color?: string;
};

/** A button that shows only an icon. */
export function IconButton({ icon, label, size = sizes.BigIcon, color = colors.NavTitle, ...rest }: IconButtonProps) {
  const Icon = AppIcon[icon];
  return (
    <CustomPressable hitSlop={touchSlop(size)} aria-label={label} {...rest}>
      <Icon size={size} color={color} />
    </CustomPressable>
  );
}
