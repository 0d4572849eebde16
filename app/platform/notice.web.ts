/** In the session storage: each window restarts by itself and has its own notice. */
const NOTICE = 'orvia:notice';

export const saveNotice = async (text: string) => sessionStorage.setItem(NOTICE, text);

export async function takeNotice() {
  const text = sessionStorage.getItem(NOTICE) ?? undefined;
  sessionStorage.removeItem(NOTICE);
  return text;
}
