import { useSelector } from 'react-redux';
import { SystemActions } from '#/actions';
import { useQuery } from '#/components';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';

/**
 * Whether the user has a reading password, which may change in another window. `isSet` is undefined until that has
 * loaded: setting a new password would replace an existing one.
 */
export function useHasReadingPassword() {
  const user = useSelector(({ mine }: RootState) => mine.authStore.user);
  const { busy, retry } = useQuery(() => dispatchAsync(SystemActions.getAuthStore()), {});
  return { isSet: user && Boolean(user.node_key), busy, retry };
}
