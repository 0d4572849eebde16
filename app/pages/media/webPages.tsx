import { Platform } from 'react-native';
import { HomeActions } from '#/actions';
import { GENERAL_ROBOT, GUIDING_ROBOT } from '#/domain/assistant';
import { mayDownload } from '#/domain/files';
import type { Course, Role } from '#/domain/records';
import {
  discussionAddress,
  discussionScript,
  questionsAddress,
  questionsScript,
  sharedAnswerAddress,
  signedAddress,
  wrongBookAddress,
} from '#/domain/webPages';
import {
  chatAiBuried,
  getAiRobotUrl,
  getChatuiUrl,
  loadAssistantAbilities,
  loadAssistantMenus,
} from '#/flows/assistantCalls';
import { updateTaskNotices } from '#/flows/channel/refetch';
import { localPageHandlers } from '#/flows/pageCalls';
import { getApiPrefix, isTest } from '#/net/prefix';
import { analyticsHandlers, keyboardSpace, taskChanges } from '#/parts/web/pageHandlers';
import type { WebPageProps } from '#/parts/web/WebPage';
import { isLocalPage, localPage } from '#/platform/localPage';
import type { Opened, OpenedResource, Routes } from '#/session/routes';
import { dispatch, dispatchAsync, readState } from '#/session/session';
import { StudyTracker } from './ResourceFooter';

/** A page of the school's server: it gets the user's tokens, and reports when it has loaded. */
const schoolPage = { withTokens: true, isSlow: true };
/** The footer of all pages with a resource. */
const resourceFooter = (opened: Opened, course?: Partial<Course>): Partial<WebPageProps> => ({
  footer: () => <StudyTracker opened={opened} course={course} />,
});
/** Where students answer questions, they need the whole screen. */
const isAnswering = (url: string) => !url || url.includes('exam/info/student');

/** The address at which the preview service shows a file. The service is no part of the school, and gets no tokens. */
async function previewOf({ item }: Routes['officeWeb']) {
  const node_id = 'id' in item ? item.id : '';
  const answer = await dispatchAsync(HomeActions.getOfficeNodeUrl({ item: { ...item, node_id } }));
  return answer?.success && typeof answer.data === 'string' ? answer.data : undefined;
}

/** A page with statistics, which is bundled with the app. */
function statisticsPage(path: string, title = ''): WebPageProps {
  const code = readState(({ auth }) => auth.schoolConfig.school?.code) ?? '';
  const school = isTest() ? '' : `&&school_code=${encodeURIComponent(code)}`;
  return { title, address: localPage(`#/${path}${school}`), handlers: localPageHandlers };
}

const SLOW_REQUEST_MS = 5000;
/** What was handed in last may arrive after its page has closed, which then can't tell of it. */
function refetchTasks({ item }: OpenedResource) {
  updateTaskNotices(item.group_id);
  setTimeout(() => updateTaskNotices(item.group_id), SLOW_REQUEST_MS);
}

/** In this course the assistant guides students to answers instead of giving them. */
const GUIDED_COURSE = '5838336090137714254';

type PageContext = { course: Partial<Course>; role: Role };
type Pages<Name extends keyof Routes> = {
  [Route in Name]: (params: Routes[Route], context: PageContext) => WebPageProps;
};

/** The screens with a web page, by route: what is particular to each. */
export const webPages: Pages<
  | 'courseQAWeb'
  | 'courseQAShareWeb'
  | 'discussWeb'
  | 'mindMapWeb'
  | 'courseNoteWeb'
  | 'teachDesignWeb'
  | 'officeWeb'
  | 'localWeb'
  | 'courseWrongBook'
  | 'courseGroupPortrait'
  | 'courseSubGroupPortrait'
  | 'openWebview'
  | 'robotWeb'
  | 'aiGuidaWeb'
> = {
  courseQAWeb: (opened, { course }) => ({
    ...schoolPage,
    footer: (url) => <StudyTracker opened={{ ...opened, loginRole: opened.role }} isHidden={isAnswering(url)} />,
    receivesMessages: true,
    address: (tokens) => questionsAddress(getApiPrefix('base_mobilepage'), opened, course, tokens),
    extraJavaScript: questionsScript(opened.role, course),
    handlers: {
      ...analyticsHandlers,
      ...taskChanges(opened.item, opened.isSub),
      onRefreshResource: () => dispatch(HomeActions.getGroupResources({ group_id: opened.item.group_id })),
    },
    visit: () => () => refetchTasks(opened),
  }),

  courseQAShareWeb: ({ item }, { role }) => ({
    ...schoolPage,
    receivesMessages: true,
    address: (tokens) => sharedAnswerAddress(getApiPrefix('base_mobilepage'), item, role, tokens),
  }),

  discussWeb: (opened, { course }) => ({
    ...schoolPage,
    ...resourceFooter(opened),
    receivesMessages: true,
    address: (tokens) => discussionAddress(opened.source_url, course, tokens),
    extraJavaScript: discussionScript(course),
    handlers: { ...analyticsHandlers, ...taskChanges(opened.item, opened.isSub), ...keyboardSpace },
    visit: () => () => refetchTasks(opened),
  }),

  mindMapWeb: (opened) => ({
    ...schoolPage,
    ...resourceFooter(opened),
    title: opened.item.name,
    canReload: true,
    address: (tokens) => signedAddress(opened.source_url, tokens),
  }),

  courseNoteWeb: (opened) => ({
    ...schoolPage,
    ...resourceFooter(opened),
    title: opened.item.name,
    canReload: true,
    address: localPage(opened.path),
    handlers: localPageHandlers,
  }),

  teachDesignWeb: (opened) => ({
    ...schoolPage,
    ...resourceFooter(opened),
    title: opened.item.name,
    canReload: true,
    canRotate: true,
    address: (tokens) => signedAddress(opened.source_url, tokens),
  }),

  officeWeb: (opened, { course }) => ({
    ...resourceFooter(opened, course),
    title: opened.item.name ?? '',
    canReload: true,
    file: mayDownload(opened.item) ? opened.item : undefined,
    canRotate: true,
    address: () => previewOf(opened),
  }),

  courseWrongBook: (_, { course }) => ({
    ...schoolPage,
    address: (tokens) => wrongBookAddress(getApiPrefix('base_mobilepage'), course, tokens),
  }),

  /** A page that is bundled with the app and has a title bar of its own. */
  localWeb: ({ source_url }) => ({
    withTokens: true,
    address: source_url,
    handlers: { ...localPageHandlers, ...analyticsHandlers },
  }),

  courseGroupPortrait: ({ item: { id, group_id, title } }) =>
    statisticsPage(`groupPortrait?group_id=${encodeURIComponent(group_id)}&schema_id=${encodeURIComponent(id)}`, title),
  courseSubGroupPortrait: ({ item: { id, group_id, group_name = '' } }) =>
    statisticsPage(
      `subGroupPortrait?group_id=${encodeURIComponent(group_id)}&&subgroup_id=${encodeURIComponent(id)}`,
      `${group_name}画像`,
    ),

  /** A page that another page asked the app to open. */
  openWebview: ({ title = '', source_url, needAuth, hideNav }) => {
    const isLocal = isLocalPage(source_url);
    return {
      title: hideNav ? undefined : title,
      canReload: true,
      withTokens: needAuth,
      handlers: needAuth && isLocal ? localPageHandlers : undefined,
      // On other platforms these pages read the tokens from their storage only.
      address: Platform.OS === 'android' && !isLocal ? (tokens) => signedAddress(source_url, tokens) : source_url,
    };
  },

  /** The assistant of the current course. */
  robotWeb: (_, { course, role }) => ({
    title: 'Orvia助手',
    withTokens: 'inAddress',
    handlers: analyticsHandlers,
    async address(tokens) {
      return getChatuiUrl(tokens, {
        ...(await loadAssistantAbilities(course, role)),
        robotId: course.id === GUIDED_COURSE ? GUIDING_ROBOT : GENERAL_ROBOT,
        courseName: course.name,
      });
    },
    visit() {
      chatAiBuried.open();
      return chatAiBuried.close;
    },
  }),

  /** Opened by a page on which a student is stuck. */
  aiGuidaWeb: ({ question, ask_meta }, { course, role }) => ({
    title: '智能引导助手',
    withTokens: 'inAddress',
    canBack: false,
    handlers: analyticsHandlers,
    address: async (tokens) => getAiRobotUrl(tokens, await loadAssistantMenus(course, role), question),
    visit: () => () => chatAiBuried.closeGuidance(ask_meta),
  }),
};
