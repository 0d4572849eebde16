/** Stands beside fractions and exponents, where a letter or digit needs a space: ½x is "1/2 x". */
const EDGE = '\u2060';

/** Puts spaces where a part of a formula would otherwise run into what follows. */
export const separated = (text: string) =>
  text.replace(/([\w)]?)\u2060+(?=(\w?))/g, (_, before, after) => (before && after ? `${before} ` : before));

const group = (text: string) => (/^([\p{L}\p{N}.]*|.|\([^()]*\))$/u.test(text) ? text : `(${text})`);

/** An exponent. Marks such as those of a derivative need no sign. */
export const raised = (text = '') => (/[\p{L}\p{N}+−-]/u.test(text) ? `^${group(text)}${EDGE}` : text);
/** An index. */
export const lowered = (text = '') =>
  /^\d*$/.test(text)
    ? text.replace(/\d/g, (digit) => String.fromCharCode(0x2080 + Number(digit)))
    : `_${group(text)}${EDGE}`;

const root = (base = '', index = '') => (index ? `${group(base)}^(1/${index})${EDGE}` : `√${group(base)}`);

/** Word keeps the options of an element in its first child. */
const optionOf = ({ firstElementChild: options }: Element, name: string, otherwise: string) =>
  options?.getElementsByTagName(`m:${name}`)[0]?.getAttribute('m:val') ?? otherwise;

/** How the parts of an element are written. */
const forms: Record<string, (parts: string[], element: Element) => string> = {
  mfrac: ([top = '', bottom = '']) => `${EDGE}${group(top)}/${group(bottom)}${EDGE}`,
  msup: ([base, up]) => base + raised(up),
  msub: ([base, low]) => base + lowered(low),
  msubsup: ([base, low, up]) => base + lowered(low) + raised(up),
  msqrt: (parts) => root(parts.join('')),
  mroot: ([base, index]) => root(base, index),
  mtr: (parts) => parts.join(' '),
  mtable: (parts) => parts.join('; '),
  rad: ([index, base]) => root(base, index),
  nary: ([low, up, base], element) => optionOf(element, 'chr', '∫') + lowered(low) + raised(up) + base,
  acc: ([base], element) => base + optionOf(element, 'chr', '\u0302'),
  d: (parts, element) => optionOf(element, 'begchr', '(') + parts.join('|') + optionOf(element, 'endchr', ')'),
};
/** Other elements that are written the same way, those of Word among them. */
const SAME: Record<string, string> = {
  f: 'mfrac',
  mover: 'msup',
  ssup: 'msup',
  limupp: 'msup',
  munder: 'msub',
  ssub: 'msub',
  limlow: 'msub',
  munderover: 'msubsup',
  ssubsup: 'msubsup',
  mr: 'mtr',
  m: 'mtable',
  eqarr: 'mtable',
};

const nameOf = ({ localName }: Element) => localName.replace(/^\w+:/, '');
/** The same formula in another language, or options. */
const isHidden = (element: Element) => /^annotation|^mphantom$|pr$/.test(nameOf(element));

/** A formula as text, such as "1/2" or "10^23". */
export function readFormula(formula: Element): string {
  const name = nameOf(formula);
  const form = forms[SAME[name] ?? name];
  if (form) {
    const parts = Array.from(formula.children).filter((part) => !isHidden(part));
    return form(parts.map(readFormula), formula);
  }
  return Array.from(formula.childNodes, (part) => {
    if (part instanceof Element) return isHidden(part) ? '' : readFormula(part);
    const text = part.nodeType === Node.TEXT_NODE ? (part.nodeValue ?? '') : '';
    // Elements may stand in lines of their own, and operators may be invisible.
    return /^[ \t\r\n]*$/.test(text) ? '' : text.replace(/[\u2061-\u2064]/g, '').replace(/\s+/g, ' ');
  }).join('');
}

/** Word hides its formulas in comments, each followed by a picture for other programs: keeps only the formulas. */
export const showWordFormulas = (html: string) =>
  html
    // Some browsers rewrite the conditions.
    .replace(/<!--(\[(if !\w+|endif)])-->/g, '<!$1>')
    .replace(/<!--\[if gte msEquation \d+\]>([\s\S]*?)<!\[endif\]-->/g, '$1')
    .replace(/<!--[\s\S]*?-->/g, '')
    .replace(/<!\[if !vml\]>([\s\S]*?)<!\[endif\]>/g, '$1')
    .replace(/<!\[if !msEquation\]>[\s\S]*?<!\[endif\]>/g, '')
    .replace(/<(m:\w+)([^<>]*)\/>/g, '<$1$2></$1>');
