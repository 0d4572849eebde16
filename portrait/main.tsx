import { type ComponentType, useSyncExternalStore } from 'react';
import { createRoot } from 'react-dom/client';
import { DescriptionPage, OutlinePage } from './CourseTextPages';
import { ExamEditorPage } from './exam/ExamEditorPage';
import { SchemaPortraitPage, SubgroupPortraitPage } from './figures/PortraitPages';
import { NotePage } from './NotePage';
import { type Route, readRoute } from './route';

const pages: Record<string, ComponentType<Route>> = {
  note: NotePage,
  groupOutline: OutlinePage,
  groupDescription: DescriptionPage,
  examEditor: ExamEditorPage,
  groupPortrait: SchemaPortraitPage,
  subGroupPortrait: SubgroupPortraitPage,
};

function listen(onChange: () => void) {
  addEventListener('hashchange', onChange);
  return () => removeEventListener('hashchange', onChange);
}

function Pages() {
  const hash = useSyncExternalStore(listen, () => location.hash);
  const route = readRoute(hash);
  const Page = pages[route.name];
  return Page ? <Page key={hash} {...route} /> : <p className="notice">页面不存在</p>;
}

const place = document.getElementById('root');
if (place) createRoot(place).render(<Pages />);
