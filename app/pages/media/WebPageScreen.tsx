/*
 * Serves several routes with one component: the route's name picks a function from `webPages`,
 * which turns parameters, course and role into the props of `WebPage`.
 */
import { useSelector } from 'react-redux';
import { WebPage } from '#/parts/web/WebPage';
import { userRoleSelector } from '#/state/selectors';
import { useCourseOf } from './useCourseOf';
import { webPages } from './webPages';

type WebRoute = { name: keyof typeof webPages; params: never };

export default function WebPageScreen({ route }: { route: WebRoute }) {
  const course = useCourseOf(route.params);
  const role = useSelector(userRoleSelector);
  return <WebPage {...webPages[route.name](route.params, { course, role })} />;
}
