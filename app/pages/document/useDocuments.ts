import { HomeActions } from '#/actions';
import { useQuery } from '#/components';
import { dispatchAsync } from '#/session/session';

/** Loads the user's documents once: a reload would lock those again that the user has opened with the password. */
export const useDocuments = () => useQuery(() => dispatchAsync(HomeActions.getDocumentList()), {}, { once: true });
