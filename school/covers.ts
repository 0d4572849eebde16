/** What a cover may show, each in its own two colours, with white lines and areas. */
const drawings = {
  curve: {
    colors: ['#3D9BE9', '#445195'],
    shapes:
      '<path d="M36 132h250M60 148V18" opacity=".5" stroke-width="3"/><path d="M60 112c30-96 70-96 104-32s70 52 116-44"/><path d="M164 80v52" opacity=".5" stroke-width="3" stroke-dasharray="6 6"/><circle cx="164" cy="80" r="7" fill="#fff"/>',
  },
  atom: {
    colors: ['#A78BFA', '#5B3FD1'],
    shapes:
      '<g opacity=".85"><ellipse cx="160" cy="80" rx="78" ry="26"/><ellipse cx="160" cy="80" rx="78" ry="26" transform="rotate(60 160 80)"/><ellipse cx="160" cy="80" rx="78" ry="26" transform="rotate(120 160 80)"/></g><circle cx="160" cy="80" r="11" fill="#fff"/>',
  },
  code: {
    colors: ['#1C8FA0', '#0D1430'],
    shapes: '<path d="m116 46-38 34 38 34M204 46l38 34-38 34"/><path d="m176 36-32 88" opacity=".6"/>',
  },
  globe: {
    colors: ['#4FD1AE', '#167C80'],
    shapes:
      '<circle cx="160" cy="80" r="54"/><g opacity=".65" stroke-width="4"><ellipse cx="160" cy="80" rx="24" ry="54"/><path d="M106 80h108M114 52h92M114 108h92"/></g>',
  },
  chart: {
    colors: ['#FFC24D', '#F07A1E'],
    shapes:
      '<g fill="#fff" stroke="none" opacity=".55"><rect x="84" y="92" width="26" height="40" rx="4"/><rect x="126" y="72" width="26" height="60" rx="4"/><rect x="168" y="82" width="26" height="50" rx="4"/><rect x="210" y="48" width="26" height="84" rx="4"/></g><path d="m80 70 46-26 42 14 66-34"/>',
  },
  leaf: {
    colors: ['#8BD36B', '#2E8B57'],
    shapes:
      '<path fill="#fff" fill-opacity=".35" d="M112 124c-14-66 30-104 106-96 4 70-34 114-106 96z"/><path d="M96 140c20-40 50-66 88-84M138 94l-4-30M160 74l30 2" opacity=".8"/>',
  },
  palette: {
    colors: ['#FF9A76', '#D6457A'],
    shapes:
      '<path fill="#fff" fill-opacity=".3" d="M160 24c-44 0-74 26-74 58s28 54 62 54c16 0 12-14 8-22-4-10 2-18 14-18h32c20 0 32-10 32-26 0-28-32-46-74-46z"/><g fill="#fff" stroke="none"><circle cx="118" cy="82" r="9"/><circle cx="134" cy="54" r="9"/><circle cx="168" cy="44" r="9"/><circle cx="202" cy="58" r="9"/></g>',
  },
  gear: {
    colors: ['#90A4AE', '#37474F'],
    shapes:
      '<circle cx="160" cy="80" r="46" stroke-width="16" stroke-dasharray="18.06 18.06" stroke-linecap="butt" opacity=".8"/><circle cx="160" cy="80" r="36"/><circle cx="160" cy="80" r="13"/>',
  },
  pulse: {
    colors: ['#FF8B8B', '#C93A4B'],
    shapes: '<path d="M50 84h64l16-42 28 84 22-66 12 24h78"/>',
  },
  hall: {
    colors: ['#C9A27A', '#6B3F2A'],
    shapes:
      '<path fill="#fff" fill-opacity=".35" d="m160 26 74 36H86z"/><path d="M104 74v44M141 74v44M179 74v44M216 74v44M84 132h152"/>',
  },
};
/**
 * The names come from the table's own keys, so an entry added above is at once a permitted cover,
 * and code that names a removed one no longer compiles.
 */
export type Cover = keyof typeof drawings;

/**
 * Without a cover the result is the empty string, not an address that leads nowhere. For 'atom' it
 * is the origin followed by /static/cover/atom.svg; the origin must come without a slash at its
 * end, or there would be two.
 */
export const coverAt = (origin: string, cover?: Cover) => (cover ? `${origin}/static/cover/${cover}.svg` : '');

/** The picture of that name, twice as wide as it is high. */
export function drawCover(name: string) {
  // The name can be any string here, not only a Cover. A plain lookup would also find inherited
  // members: 'constructor' gives a function that has no colors, and reading colors[0] would throw.
  // Callers have to handle undefined.
  if (!Object.hasOwn(drawings, name)) return undefined;
  const { colors, shapes } = drawings[name as Cover];
  return `<svg xmlns="http://www.w3.org/2000/svg" width="320" height="160" viewBox="0 0 320 160"><linearGradient id="a" x2="1" y2="1"><stop stop-color="${colors[0]}"/><stop offset="1" stop-color="${colors[1]}"/></linearGradient><path fill="url(#a)" d="M0 0h320v160H0z"/><circle cx="290" cy="14" r="70" fill="#fff" opacity=".12"/><circle cx="20" cy="160" r="56" fill="#fff" opacity=".1"/><g fill="none" stroke="#fff" stroke-width="6" stroke-linecap="round" stroke-linejoin="round">${shapes}</g></svg>`;
}
