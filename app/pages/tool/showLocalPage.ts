import type { TrackingPoint } from '#/domain/trackingPoints';
import { localPath } from '#/net/localPath';
import { localPage } from '#/platform/localPage';
import { push } from '#/session/navigation';

type Named = { title: string; point?: TrackingPoint };

/** Opens a web page that is bundled with the app. Those of the course tools expect `&` between parameters, not `&&`. */
export const showLocalPage = (named: Named, page: string, fields: Record<string, string>) =>
  push('localWeb', { ...named, source_url: localPage(localPath(page, fields).replaceAll('&&', '&')) });
