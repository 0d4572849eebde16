/*
 * Answers with the list of schools, a logo drawn for each, and the table of service prefixes for a
 * school code. No image is stored: the list puts a school's colour into the logo's file name, and
 * the logo route reads it back from there.
 */
import { prefixTable } from '../prefixes';
import { Bare, open, service } from '../service';
import { text } from '../shapes';

const schools = [
  { code: 'demo', name: '示范大学', short_name: '示范大学', show_other_login: true, color: '40A9FF' },
  { code: 'empty', name: '空白学院', short_name: '空白学院', show_other_login: false, color: '61BFAD' },
  { code: 'other', name: '其他机构', short_name: '其他机构', show_other_login: true, color: 'FCBB34' },
];

/** The configuration host: plain files that say which schools there are, and where each one's services stand. */
export const staticFiles = service('static/', 'ov', {
  'GET app-college-list/all': open({}, ({ origin }) => {
    // `color` is taken out of the entry and lives on only in the logo addresses.
    const college = schools.map(({ color, ...school }) => ({
      ...school,
      logo: `${origin}/static/logo/${color}.svg`,
      short_logo: `${origin}/static/logo/${color}.svg`,
    }));
    return new Bare({ college });
  }),
  'GET logo/:name': open({ name: text }, ({ fields }) => {
    // Six upper-case hex digits are needed, as in `40A9FF.svg`. Any other name leaves `color`
    // undefined, which gives a 404 without a drawing and keeps foreign text out of the SVG.
    const [, color] = /^([0-9A-F]{6})\.svg$/.exec(fields.name) ?? [];
    return new Response(color && logo(color), {
      status: color ? 200 : 404,
      headers: { 'content-type': 'image/svg+xml' },
    });
  }),
  'GET app-context/:code': open(
    { code: text },
    ({ fields, origin }) => new Bare(fields.code === 'demo' || fields.code === 'other' ? prefixTable(origin) : {}),
  ),
});

/** A school's sign: a gate in its colour. */
const logo = (color: string) =>
  `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 64 64"><rect width="64" height="64" rx="14" fill="#${color}"/><path d="M32 12 10 24h44zM15 28h6v18h-6zm14 0h6v18h-6zm14 0h6v18h-6zM10 49h44v5H10z" fill="#fff"/></svg>`;
