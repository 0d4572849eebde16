/*
 * Builds the same kind of tree as on phones, but from the DOM that the browser's own parser makes.
 */
import type { Markup } from './markup';

const markupOf = (parent: Node): Markup[] =>
  [...parent.childNodes].flatMap((node) => {
    if (node.nodeType === Node.TEXT_NODE) return { text: node.nodeValue ?? '' };
    if (node.nodeType !== Node.ELEMENT_NODE) return [];
    // For `<IMG>` `localName` is "img", as on phones; `tagName` would be "IMG".
    const { localName, attributes } = node as Element;
    const named = Object.fromEntries([...attributes].map(({ name, value }) => [name, value]));
    return { tag: localName, attributes: named, inside: markupOf(node) };
  });

/** The browser's parser runs no scripts and loads no resources. */
export const parseHtml = (html: string) => markupOf(new DOMParser().parseFromString(html, 'text/html').body);
