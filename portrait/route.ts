/** The page to show: `#/examEditor/<course>/<paper>?…`. Fields may be separated by two ampersands. */
export type Route = { name: string; path: string[]; fields: URLSearchParams };

export function readRoute(hash: string): Route {
  const [location = '', query = ''] = hash.replace(/^#\/?/, '').split('?');
  const [name = '', ...path] = location.split('/').map(decodeURIComponent);
  return { name, path, fields: new URLSearchParams(query) };
}
