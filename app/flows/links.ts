import { isCourseResource, isSharedDocument } from '#/domain/scanned';
import { toastOnlyOnWeb } from '#/feedback/resources';
import { withSpinner } from '#/feedback/toast';
import { toShowCourseResource, toShowSharedResource } from './scan/openLink';

/**
 * Follows a link that led from one of the platform's web pages into the app.
 * The `web_path` in its query says what the user was looking at there.
 */
export function dealScheme(query: string) {
  const field = query.split('&').find((part) => part.includes('web_path'));
  const path = field?.split('=')[1] ?? '';
  if (path.includes('/questionbank/')) toastOnlyOnWeb('题库');
  else if (isSharedDocument(path)) void withSpinner(() => toShowSharedResource(path));
  else if (isCourseResource(path)) void withSpinner(() => toShowCourseResource(path));
}
