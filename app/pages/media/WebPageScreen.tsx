import { useSelector } from 'react-redux';
import { WebPage } from '#/parts/web/WebPage';
import type { RootState } from '#/state';
import { userRoleSelector } from '#/state/selectors';
import { webPages } from './webPages';

type WebRoute = { name: keyof typeof webPages; params: never };

export default function WebPageScreen({ route }: { route: WebRoute }) {
  const course = useSelector((state: RootState) => state.home.currentTeam);
  const role = useSelector(userRoleSelector);
  return <WebPage {...webPages[route.name](route.params, { course, role })} />;
}
