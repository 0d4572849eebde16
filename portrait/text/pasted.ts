/** Elements that browsers display as blocks. */
const BLOCK =
  /^(address|article|aside|blockquote|body|caption|d[dlt]|details|div|fieldset|fig.*|footer|form|h\d|header|hr|li|main|nav|ol|p|pre|section|summary|table|ul)$/;
const HIDDEN = /^(script|style|title|template|noscript|annotation(-xml)?)$/;

type Line = { text: string; isHeading: boolean };
/** Inherited from the elements around; `isPreformatted` keeps spaces and line breaks. */
type Context = { isPreformatted: boolean; isHeading: boolean };

/** The lines in which a browser would display the content of a node. */
function linesIn(parent: Node, context: Context) {
  const lines: Line[] = [];
  let text = '';
  const endLine = (isLine = text.trim() !== '') => {
    if (isLine) lines.push({ text, isHeading: context.isHeading });
    text = '';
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
    // Browsers append such a line break to copied content.
    if (node.className === 'Apple-interchange-newline') return;
    const inside = {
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

/** Converts HTML from other programs into lines for the editor, whose own parser would join many of them. */
export function readPasted(html: string) {
  if (html.includes('data-pm-slice')) return html;
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  return linesIn(body, { isPreformatted: false, isHeading: false })
    .map(({ text, isHeading }) => {
      const line = document.createElement(isHeading ? 'h1' : 'p');
      line.textContent = text;
      return line.outerHTML;
    })
    .join('');
}
