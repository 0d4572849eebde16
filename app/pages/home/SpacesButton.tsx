/*
 * Draws a menu button that pushes the identitySelect route with isLogin false, and with its own
 * label as the title of that screen.
 */
import { sizes } from '#/assets/theme';
import { IconButton } from '#/components';
import { t } from '#/i18n/t';
import { push } from '#/session/navigation';

const title = t('home:renderContent.TeachingSpace.onShowSpaces.title');

/** Opens the choice of a space. */
export const SpacesButton = ({ color }: { color: string }) => (
  <IconButton
    icon="menu"
    label={title}
    size={sizes.BigMoreIcon}
    color={color}
    hitSlop={12}
    onPress={() => push('identitySelect', { isLogin: false, title })}
  />
);
