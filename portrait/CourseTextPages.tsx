/*
 * Two pages for the long texts of a course, its outline chapters and its description. Each takes
 * ids from the route, loads the text through the app and hands display and editing to `TextPage`.
 */
import { callApp, saveByScreen } from './app';
import type { Route } from './route';
import { TextPage } from './text/TextPage';

/** A chapter of the course outline: `#/groupOutline?group_id=…&&outline_id=…&&mode=edit|preview`. */
export function OutlinePage({ fields }: Route) {
  // An absent field becomes an empty string, whereas `mode` is passed on as null.
  const place = { group_id: fields.get('group_id') ?? '', outline_id: fields.get('outline_id') ?? '' };
  return (
    <TextPage label="课程大纲" mode={fields.get('mode')} load={() => callApp('outline', place)} save={saveByScreen} />
  );
}

/** The description of a course: `#/groupDescription?site_id=…&&mode=edit|preview`. */
export function DescriptionPage({ fields }: Route) {
  const course = { site_id: fields.get('site_id') ?? '' };
  return (
    <TextPage
      label="课程简介"
      mode={fields.get('mode')}
      load={() => callApp('description', course)}
      save={saveByScreen}
    />
  );
}
