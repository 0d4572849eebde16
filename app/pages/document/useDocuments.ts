/*
 * Loads the user's document list; screens use the result as pager.
 */
import { HomeActions } from '#/actions';
import { useQuery } from '#/components';
import { dispatchAsync } from '#/session/session';

export const useDocuments = () => useQuery(() => dispatchAsync(HomeActions.getDocumentList()), {});
