import createIconSet from '@expo/vector-icons/createIconSet';
import type { IconName } from '#/assets/icons';
import codes from '#/assets/icons.json';
import { sizes } from '#/assets/theme';

const Glyph = createIconSet(codes as Record<IconName, number>, 'iconfont', require('#/assets/icons.ttf'));

/** Loads the icon font. Icons that render earlier appear late. */
export const loadIcons = () => Glyph.loadFont().catch(() => undefined);

type IconProps = { size?: number; color?: string };
type Icon = (props: IconProps) => React.ReactElement;

/** The font draws these much smaller than the others. They are enlarged without taking more space. */
const ENLARGED: Partial<Record<IconName, number>> = {
  left: 1.5,
  right: 1.5,
  up: 1.5,
  down: 1.5,
  close: 1.2,
  agree: 1.2,
};

/** Creates the component of one icon. */
export function AppIconDef(name: IconName): Icon {
  const scale = ENLARGED[name] ?? 1;
  // biome-ignore lint/correctness/noComponentHookFactories: runs once for each icon, when the module loads
  return function AppIcon({ size = sizes.SmallIcon, color = 'rgba(0, 0, 0, 0.45)' }) {
    const scaledSize = size * scale;
    const style = { lineHeight: scaledSize, margin: (size - scaledSize) / 2 };
    return (
      <Glyph name={name} size={scaledSize} color={color} style={style} aria-hidden importantForAccessibility="no" />
    );
  };
}

/** The app's icons by name: `<AppIcon.home size={sizes.MiddleIcon} color={colors.BLUE} />`. */
export const AppIcon = Object.fromEntries(
  (Object.keys(codes) as IconName[]).map((name) => [name, AppIconDef(name)]),
) as Record<IconName, Icon>;
