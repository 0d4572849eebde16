/*
 * Turns HTML into a plain tree of texts and elements by walking what `htmlparser2` returns.
 */
import { parseDocument } from 'htmlparser2';

/** A node of parsed HTML: a text or an element. */
export type Markup = { text: string } | { tag: string; attributes: Record<string, string>; inside: Markup[] };

const markupOf = (nodes: ReturnType<typeof parseDocument>['childNodes']): Markup[] =>
  nodes.flatMap((node) => {
    if (node.type === 'text') return { text: node.data };
    // Comments have no `attribs`: for them the empty array makes `flatMap` add nothing.
    return 'attribs' in node ? { tag: node.name, attributes: node.attribs, inside: markupOf(node.childNodes) } : [];
  });

export const parseHtml = (html: string) => markupOf(parseDocument(html).childNodes);
