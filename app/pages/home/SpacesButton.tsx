import { sizes } from '#/assets/theme';
import { AppIcon, CustomPressable } from '#/components';
import { t } from '#/i18n/t';
import { push } from '#/session/navigation';

const title = t('home:renderContent.TeachingSpace.onShowSpaces.title');

/** Leads to the choice of a space. */
export const SpacesButton = ({ color }: { color: string }) => (
  <CustomPressable hitSlop={12} onPress={() => push('identitySelect', { isLogin: false, title })} aria-label={title}>
    <AppIcon.menu size={sizes.BigMoreIcon} color={color} />
  </CustomPressable>
);
