/** What the app wants to see: `#/examEditor/<course>/<paper>?…`. Fields may stand apart by two ampersands. */
export type Route = { name: string; path: string[]; fields: URLSearchParams };

export function readRoute(hash: string): Route {
  const [way = '', query = ''] = hash.replace(/^#\/?/, '').split('?');
  const [name = '', ...path] = way.split('/').map(decodeURIComponent);
  return { name, path, fields: new URLSearchParams(query) };
}
