/** Each window starts anew by itself, and has notices of its own. */
const NOTICE = 'orvia:notice';

export const leaveNotice = async (text: string) => sessionStorage.setItem(NOTICE, text);

export async function takeNotice() {
  const text = sessionStorage.getItem(NOTICE) ?? undefined;
  sessionStorage.removeItem(NOTICE);
  return text;
}
