/*
 * Checks the shape of usage reports and accepts or refuses them; nothing is stored.
 */
import { paths } from '../prefixes';
import { refuse } from '../refusal';
import { open, service } from '../service';
import { anyText, oneOf, optional, readFields, record, text } from '../shapes';

const definition = {
  extensions_type: anyText,
  extensions_title: anyText,
  extensions_directory: anyText,
  name: anyText,
  extensions_resource: optional(record),
};
const point = {
  contextRoute: text,
  id: optional(text),
  definition: record,
  resHomeSubtypes: anyText,
  client_type: oneOf('android', 'ios', 'web'),
};

/** What people open and press, also before they sign in. The school's analysts read it; apps never do. */
export const recordService = service(paths.lrsApi, 'ov', {
  'POST buriedPoint': open({ object: record }, ({ fields: { object } }) => {
    const outer = readFields(point, object, () => false);
    // The first step only asks that `definition` is a record, so its own fields are read in a
    // second one. That step runs even if the first found mistakes, and one refusal then names the
    // wrong fields of both.
    const inner = readFields(definition, outer.fields.definition ?? {}, () => false);
    if (outer.wrong.length || inner.wrong.length) refuse(400, `wrong: ${[...outer.wrong, ...inner.wrong].join(', ')}`);
  }),
  'POST front': open({ type: text, params: record }, ({ fields }) => {
    // Any truthy value will do here, unlike above, where the client has to be one of three.
    if (!fields.params.client_type) refuse(400, 'missing client_type');
  }),
});
