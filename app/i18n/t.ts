import { en } from './en';
import { zh } from './zh';

const languages = { zh, en };
/** The app speaks Chinese; the English set holds a few first texts only. */
const texts = languages.zh;

/** Every path that leads to a text: `home:renderContent.SupervisionSpace.renderHeader.title`. Lists take any position. */
type Paths<Node> = Node extends readonly (infer Entry)[]
  ? Path<number, Entry>
  : { [Key in keyof Node & string]: Path<Key, Node[Key]> }[keyof Node & string];
type Path<Key extends string | number, Node> = Node extends string ? `${Key}` : `${Key}.${Paths<Node> & string}`;
export type TextKey = {
  [Space in keyof typeof texts]: `${Space}:${Paths<(typeof texts)[Space]>}`;
}[keyof typeof texts];

/** The text of a key, with every `{{name}}` in it replaced by the value of that name. */
export function t(key: TextKey, values: Record<string, string | number> = {}) {
  const [space = '', path = ''] = key.split(':');
  let node: unknown = texts[space as keyof typeof texts];
  for (const step of path.split('.')) node = (node as Record<string, unknown>)[step];
  return String(node).replace(/\{\{(\w+)\}\}/g, (_, name: string) => String(values[name] ?? ''));
}
