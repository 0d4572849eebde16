/**
 * Addresses come from codes, pages and other people. Only these are ever handed to the system or loaded as a page:
 * others can run scripts, start programs or read files.
 */
export const isWebAddress = (address: string) => /^https?:\/\/[^\s/]/i.test(address);

/** The address that dials a number; nothing when the text holds more than a number, such as a service code. */
export const dialAddress = (phone: string) =>
  /^\+?[\d -]{3,24}$/.test(phone) ? `tel:${phone.replace(/[ -]/g, '')}` : undefined;

export const canBeOpened = (address: string) =>
  isWebAddress(address) || (/^tel:/i.test(address) && dialAddress(address.slice(4)) !== undefined);

/** A text as it may stand in a script, also in one that stands in a page. */
export const quoted = (value: unknown) =>
  JSON.stringify(value).replace(
    /[<\u2028\u2029]/g,
    (letter) => `\\u${letter.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );
