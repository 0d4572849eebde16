/** What browsers show on lines of its own. */
const BLOCK =
  /^(address|article|aside|blockquote|body|caption|d[dlt]|details|div|fieldset|fig.*|footer|form|h\d|header|hr|li|main|nav|ol|p|pre|section|summary|table|ul)$/;
const UNSEEN = /^(script|style|title|template|noscript)$/;

type Line = { text: string; isHeading: boolean };
/** How the words around are read: as they were typed, with their spaces and line ends, or as HTML has them. */
type Look = { isTyped: boolean; isHeading: boolean };

/** The lines in which a browser would show a part of a page. */
function linesIn(place: Node, look: Look) {
  const lines: Line[] = [];
  let text = '';
  const end = (isLine = text.trim() !== '') => {
    if (isLine) lines.push({ text, isHeading: look.isHeading });
    text = '';
  };
  const read = (node: Node, isTyped: boolean) => {
    if (!(node instanceof Element)) {
      if (node.nodeType !== Node.TEXT_NODE) return;
      const words = (node.nodeValue ?? '').replace(/\u00a0/g, ' ');
      const [first = '', ...others] = isTyped ? words.split(/\r?\n/) : [words.replace(/[ \t\r\n\f]+/g, ' ')];
      text += isTyped || /\S$/.test(text) ? first : first.replace(/^ /, '');
      for (const other of others) {
        end(true);
        text = other;
      }
      return;
    }
    const tag = node.localName;
    // Browsers put such a line end behind what was copied.
    if (UNSEEN.test(tag) || node.className === 'Apple-interchange-newline') return;
    const inside = {
      isTyped: isTyped || tag === 'pre' || /white-space(-collapse)?:\s*pre/.test(node.getAttribute('style') ?? ''),
      isHeading: look.isHeading || /^h[1-3]$/.test(tag),
    };
    if (tag === 'br') {
      end(true);
    } else if (tag === 'tr') {
      end();
      const cells = Array.from(node.children, (cell) => linesIn(cell, inside));
      // Pages also use tables to place whole texts beside each other.
      if (cells.length < 2 || cells.some(({ length }) => length > 1)) lines.push(...cells.flat());
      else lines.push({ text: cells.map(([line]) => line?.text ?? '').join('\t'), isHeading: false });
    } else if (BLOCK.test(tag)) {
      end();
      lines.push(...linesIn(node, inside));
    } else {
      for (const child of node.childNodes) read(child, inside.isTyped);
    }
  };
  for (const node of place.childNodes) read(node, look.isTyped);
  end();
  return lines;
}

/** What was copied from another program, in lines that the editor knows: by itself it runs much of it together. */
export function readPasted(html: string) {
  if (html.includes('data-pm-slice')) return html;
  const { body } = new DOMParser().parseFromString(html, 'text/html');
  return linesIn(body, { isTyped: false, isHeading: false })
    .map(({ text, isHeading }) => {
      const line = document.createElement(isHeading ? 'h1' : 'p');
      line.textContent = text;
      return line.outerHTML;
    })
    .join('');
}
