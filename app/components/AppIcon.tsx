import createIconSet from '@expo/vector-icons/createIconSet';
import type { IconName } from '#/assets/icons';
import codes from '#/assets/icons.json';
import { sizes } from '#/assets/theme';

const Glyph = createIconSet(codes as Record<IconName, number>, 'iconfont', require('#/assets/icons.ttf'));

type IconProps = { size?: number; color?: string };
type Icon = (props: IconProps) => React.ReactElement;

/** Makes the component that draws one pictogram. */
const AppIconDef = (name: IconName): Icon =>
  // biome-ignore lint/correctness/noComponentHookFactories: runs once for each icon, when the module loads
  function AppIcon({ size = sizes.SmallIcon, color = 'rgba(0, 0, 0, 0.45)' }) {
    return <Glyph name={name} size={size} color={color} aria-hidden importantForAccessibility="no" />;
  };

/** The app's pictograms by name: `<AppIcon.home size={sizes.MiddleIcon} color={colors.BLUE} />`. */
export const AppIcon = Object.fromEntries(
  (Object.keys(codes) as IconName[]).map((name) => [name, AppIconDef(name)]),
) as Record<IconName, Icon>;
