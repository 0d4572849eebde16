/*
 * Renders the page that the hash of the address names into the element `root`, and follows the
 * hash when it changes. `readRoute` splits the hash, `pages` gives the component, and the whole
 * route becomes its props.
 */
import { type ComponentType, useSyncExternalStore } from 'react';
import { createRoot } from 'react-dom/client';
import { DescriptionPage, OutlinePage } from './CourseTextPages';
import { ExamEditorPage } from './exam/ExamEditorPage';
import { BoardPage } from './figures/BoardPage';
import { MemberPage } from './figures/MemberPage';
import { SchemaPortraitPage, SubgroupPortraitPage } from './figures/PortraitPages';
import { NotePage } from './NotePage';
import { type Route, readRoute } from './route';
import { JudgingPage, PlayerPage, ResultsPage } from './tools/AppraisePages';
import { RankPage } from './tools/RankPage';
import { ReflectPage } from './tools/ReflectPage';

/**
 * A key is the name of a route or, as in 'mooc/groupBoard', the name and its path joined by
 * slashes.
 */
const pages: Record<string, ComponentType<Route>> = {
  note: NotePage,
  groupOutline: OutlinePage,
  groupDescription: DescriptionPage,
  examEditor: ExamEditorPage,
  groupPortrait: SchemaPortraitPage,
  subGroupPortrait: SubgroupPortraitPage,
  groupBoard: BoardPage,
  'mooc/groupBoard': BoardPage,
  memberPortrait: MemberPage,
  appraiseActive: JudgingPage,
  groupAppraise: ResultsPage,
  appraisePlayerDetail: PlayerPage,
  groupRank: RankPage,
  reflect: ReflectPage,
};

/**
 * Kept outside the component so that it stays the same function: React subscribes again when it
 * gets a different one.
 */
function listen(onChange: () => void) {
  addEventListener('hashchange', onChange);
  return () => removeEventListener('hashchange', onChange);
}

function Pages() {
  const hash = useSyncExternalStore(listen, () => location.hash);
  const route = readRoute(hash);
  // The full path goes first, then the name alone: nothing is listed for 'examEditor/math/quiz',
  // so 'examEditor' is found and reads the rest from `path`.
  const Page = pages[[route.name, ...route.path].join('/')] ?? pages[route.name];
  // With the hash as key, another hash mounts the page anew even if the component is the same, so
  // no state of the previous one remains.
  return Page ? <Page key={hash} {...route} /> : <p className="notice">页面不存在</p>;
}

const place = document.getElementById('root');
if (place) createRoot(place).render(<Pages />);
