import { lowered, raised, readFormula, separated, showWordFormulas } from './formulas';

/** Elements that browsers display as blocks. */
const BLOCK =
  /^(address|article|aside|blockquote|body|caption|d[dlt]|details|div|fieldset|fig.*|footer|form|h\d|header|hr|li|main|nav|ol|p|pre|section|summary|table|ul)$/;
const HIDDEN = /^(script|style|title|template|noscript)$/;
const FORMULA = /^(math|mml:math|m:omath)$/;
const RAISED = '⁰¹²³⁴⁵⁶⁷⁸⁹⁺⁻⁻';
/** Footnotes, ordinals and trademarks are raised, too. */
const NO_EXPONENT = /^[[〔【①-⑳]|^\d+,|\p{Script=Han}|^(st|nd|rd|th|tm)$/iu;
/** An `alt` in Chinese describes a picture, unless it begins with the bracket of an emoji, or has TeX. */
const DESCRIPTION = /^[^[\\]*\p{Script=Han}/u;

type Line = { text: string; isHeading: boolean };
/**
 * Inherited from the elements around; `isPreformatted` keeps spaces and line breaks. `onLost` is called for a picture or
 * formula without a text.
 */
type Context = { isPreformatted: boolean; isHeading: boolean; onLost: () => void };

const parse = (html: string) => new DOMParser().parseFromString(html, 'text/html').body;

/** A formula, exponent or index as text; undefined for other elements. */
function formulaIn(node: Element) {
  const tag = node.localName;
  if (FORMULA.test(tag)) return readFormula(node);
  const mathMl = node.getAttribute('data-mathml');
  if (mathMl) return readFormula(parse(mathMl));
  const position =
    /^su[bp]$/.exec(tag)?.[0] ?? /vertical-align:\s*(su[bp])/.exec(node.getAttribute('style') ?? '')?.[1];
  if (!position || !node.textContent?.trim()) return;
  return node.textContent.replace(/\s+/g, ' ').replace(/\S(.*\S)?/, (text) => {
    if (position === 'sub') return lowered(text);
    // Such as "m²", "Ca²⁺", or a footnote.
    if (/^[\d+−-]+$/.test(text)) return text.replace(/./g, (sign) => RAISED['0123456789+-−'.indexOf(sign)] ?? sign);
    return NO_EXPONENT.test(text) ? text : raised(text);
  });
}

/** The lines in which a browser would display the content of a node. */
function linesIn(parent: Node, context: Context) {
  const lines: Line[] = [];
  let text = '';
  /** what the pictures in the line stand for */
  let alts = '';
  const endLine = (isLine = text.trim() !== '') => {
    // A formula or an emoji stands among words; alone, the text only describes a picture.
    const isPicture = alts !== '' && text.trim() === alts && !/[\\^=/+]/.test(alts);
    if (isPicture) context.onLost();
    else if (isLine) lines.push({ text: separated(text), isHeading: context.isHeading });
    text = '';
    alts = '';
  };
  const read = (node: Node, isPreformatted: boolean) => {
    if (!(node instanceof Element)) {
      if (node.nodeType !== Node.TEXT_NODE) return;
      const words = (node.nodeValue ?? '').replace(/\u00a0/g, ' ');
      const [first = '', ...others] = isPreformatted ? words.split(/\r?\n/) : [words.replace(/[ \t\r\n\f]+/g, ' ')];
      text += isPreformatted || /\S$/.test(text) ? first : first.replace(/^ /, '');
      for (const other of others) {
        endLine(true);
        text = other;
      }
      return;
    }
    const tag = node.localName;
    // Pages contain each formula twice, once of them for screen readers.
    if (HIDDEN.test(tag) || node.getAttribute('aria-hidden') === 'true') return;
    // Some pages draw formulas without any text.
    if (tag === 'img' || (tag === 'mjx-container' && !node.querySelector('math'))) {
      const alt = node.getAttribute('alt')?.trim() ?? '';
      if (!alt || DESCRIPTION.test(alt)) return context.onLost();
      text += alt;
      alts += alt;
      return;
    }
    // Browsers append such a line break to copied content.
    if (node.className === 'Apple-interchange-newline') return;
    const formula = formulaIn(node);
    if (formula !== undefined) {
      text += formula;
      return;
    }
    const inside = {
      ...context,
      isPreformatted:
        isPreformatted || tag === 'pre' || /white-space(-collapse)?:\s*pre/.test(node.getAttribute('style') ?? ''),
      isHeading: context.isHeading || /^h[1-3]$/.test(tag),
    };
    if (tag === 'br') {
      endLine(true);
    } else if (tag === 'tr') {
      endLine();
      const cells = Array.from(node.children, (cell) => linesIn(cell, inside));
      // Some pages use tables for their layout.
      if (cells.length < 2 || cells.some(({ length }) => length > 1)) lines.push(...cells.flat());
      else lines.push({ text: cells.map(([line]) => line?.text ?? '').join('\t'), isHeading: false });
    } else if (BLOCK.test(tag)) {
      endLine();
      lines.push(...linesIn(node, inside));
    } else {
      for (const child of node.childNodes) read(child, inside.isPreformatted);
    }
  };
  for (const node of parent.childNodes) read(node, context.isPreformatted);
  endLine();
  return lines;
}

/**
 * Converts HTML from other programs into lines for the editor, whose own parser would join many of them. `onLost` is
 * called for each picture or formula that is missing in them.
 */
export function readPasted(html: string, onLost = () => {}) {
  if (html.includes('data-pm-slice')) return html;
  const lines = linesIn(parse(showWordFormulas(html)), { isPreformatted: false, isHeading: false, onLost });
  if (!lines.some(({ text }) => text.trim())) return '';
  return lines
    .map(({ text, isHeading }) => {
      const line = document.createElement(isHeading ? 'h1' : 'p');
      line.textContent = text;
      return line.outerHTML;
    })
    .join('');
}

/** Pictures that were copied alone: office programs add one of what was copied to every text. */
export function picturesIn(copied: DataTransfer, hasContent: boolean) {
  const pictures = Array.from(copied.files).filter(({ type }) => type.startsWith('image/'));
  const text = copied.getData('text/plain');
  // Some systems add the names of copied files.
  const isName = !copied.getData('text/html') && pictures.some(({ name }) => text.startsWith(name));
  return isName || !hasContent ? pictures : [];
}

/** A file as a data URL. */
export const readFile = (file: File) =>
  new Promise<string>((resolve) => {
    const reader = new FileReader();
    reader.onload = () => resolve(String(reader.result));
    reader.readAsDataURL(file);
  });
