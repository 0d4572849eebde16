/**
 * URLs come from QR codes, web pages and other people. Only web addresses and phone numbers are ever opened: other
 * schemes can run scripts, start programs or read files.
 */
export const isWebAddress = (address: string) => /^https?:\/\/[^\s/]/i.test(address);

/** The `tel:` URL of a phone number; undefined for any other text, such as a service code. */
export const dialAddress = (phone: string) =>
  /^\+?[\d -]{3,24}$/.test(phone) ? `tel:${phone.replace(/[ -]/g, '')}` : undefined;

export const canBeOpened = (address: string) =>
  isWebAddress(address) || (/^tel:/i.test(address) && dialAddress(address.slice(4)) !== undefined);

/** A value as a JavaScript literal that is also safe in an inline script of an HTML page. */
export const toScriptLiteral = (value: unknown) =>
  JSON.stringify(value).replace(
    /[<\u2028\u2029]/g,
    (letter) => `\\u${letter.charCodeAt(0).toString(16).padStart(4, '0')}`,
  );
