import type { ApiResponse } from './response';

const SEARCH_PAGE_SIZE = 50;
/** Searches a paged list, and stops once it has found `max` matches. */
export async function findInPages<Entry>(
  request: (page: number, size: number) => Promise<ApiResponse<{ data: Entry[]; count?: number }>>,
  isMatch: (entry: Entry) => boolean,
  max = 1,
): Promise<ApiResponse<Entry[]>> {
  const found: Entry[] = [];
  // The server may return smaller pages than requested.
  for (let page = 1, received = 0; ; page++) {
    const answer = await request(page, SEARCH_PAGE_SIZE);
    if (!answer?.success) return answer;
    const { data, count } = answer.data;
    found.push(...data.filter(isMatch));
    received += data.length;
    if (found.length >= max || !data.length || received === count) return { success: true, data: found };
  }
}
