const SECOND = 1000;
let ahead: number | undefined;

/**
 * An answer that was asked for at `sent` tells when it was written, in whole seconds. Only what its way can't explain
 * counts as a difference between the clocks. Browsers may keep the header to themselves.
 */
export function compareClocks(date: string | null, sent: number) {
  const written = Date.parse(date ?? '');
  if (!Number.isNaN(written)) ahead = Math.max(sent - written - SECOND, 0) + Math.min(Date.now() - written, 0);
}

/** By how much the device's clock is ahead of the school's; nothing as long as no answer has told. */
export const clockAhead = () => ahead;
