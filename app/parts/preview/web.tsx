/*
 * Previews a courseware in a web view, with one component for each kind of page. Questions and
 * discussions first compare the user's role with the course's resources in the store, and a
 * student who may not see them gets a reason instead of the page. Most addresses are built here
 * from the courseware, some of them by a function that receives the tokens. The office preview
 * asks for its address first, and shows the page once that has arrived.
 */
import { useRef } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import {
  CommonWebView,
  type CommonWebViewProps,
  type CommonWebViewRef,
  EmptyListView,
  QueryView,
  useQuery,
} from '#/components';
import type { Courseware } from '#/domain/records';
import { judgeRoleHasCourseOperationWeight, STUDENT } from '#/domain/roles';
import { nodeOf } from '#/domain/tree';
import { classDiscussionAddress, classQuestionsAddress, classScript, signedAddress } from '#/domain/webPages';
import { localPageHandlers } from '#/flows/pageCalls';
import { mobilePage } from '#/flows/schoolPages';
import { localPath } from '#/net/localPath';
import { getApiPrefix } from '#/net/prefix';
import { localPage } from '#/platform/localPage';
import { dispatch, dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { useTree } from '../resource/useTree';
import { keyboardSpace, reports } from '../web/pageHandlers';
import { useOpenPage } from '../web/useOpenPage';
import { WritingPlace } from '../web/WritingPlace';
import type { PreviewProps } from './props';

const PUBLIC = 2;

/** A page in which people work; it hears what happens in the class. */
function WorkPage(page: Pick<CommonWebViewProps, 'address' | 'handlers' | 'extraJavaScript'>) {
  // The hook and the web view share this ref, so both must get the same one.
  const view = useRef<CommonWebViewRef>(null);
  useOpenPage(view, true);
  return <CommonWebView ref={view} withTokens {...page} />;
}

const useCourse = () => useSelector(({ home }: RootState) => home.course);

/** What the course's resources say of a courseware: whether there is a task on it, and whether students see it anyway. */
function useOpenness({ node_id, public: open }: Partial<Courseware>) {
  // A courseware that isn't among the course's resources counts as unpublished. Its own `public`
  // field can still make it public: with `open` at 2 and no node, the result is `isPublished`
  // false and `isPublic` true.
  const node = useSelector(({ home }: RootState) => nodeOf(home.courseResources, node_id));
  return { isPublished: Boolean(node?.published), isPublic: [open, node?.public].includes(PUBLIC) };
}

/** Stands in place of what students may not see. Before the course's resources are there nobody knows that. */
function Barred({ reason, group_id = '' }: { reason: string; group_id?: string }) {
  return (
    <QueryView {...useTree(group_id)}>
      <EmptyListView title={reason} />
    </QueryView>
  );
}

export function QAPre({ courseware, role }: PreviewProps) {
  const course = useCourse();
  const { isPublished } = useOpenness(courseware);
  const { group_id } = courseware;
  // Only students are held back; every other role gets the page without a task too. The hooks stay
  // above this return, because React needs the same hooks on each render.
  if (role === STUDENT && !isPublished)
    return <Barred reason="无法查看作业/测练内容，需要教师发布任务后才能查看" group_id={group_id} />;
  return (
    <WorkPage
      address={(tokens) => classQuestionsAddress(getApiPrefix('base_mobilepage'), courseware, role, course, tokens)}
      extraJavaScript={classScript(course)}
      handlers={{
        ...reports,
        // Without a `group_id` there is no course to load, so the page's request does nothing.
        onRefreshResource: () => group_id && dispatch(HomeActions.getGroupResources({ group_id })),
      }}
    />
  );
}

export function DiscussPre({ courseware, role }: PreviewProps) {
  const course = useCourse();
  const { isPublished, isPublic } = useOpenness(courseware);
  // One of the two is enough for a student: a published task, or the public mark on the courseware
  // or its node.
  if (role === STUDENT && !isPublished && !isPublic)
    return <Barred reason="任务不存在或未发布、未公开" group_id={courseware.group_id} />;
  return (
    <WorkPage
      address={(tokens) => classDiscussionAddress(getApiPrefix('base_mobilepage'), courseware, role, course, tokens)}
      extraJavaScript={classScript(course)}
      handlers={{ ...reports, ...keyboardSpace }}
    />
  );
}

export const MindMapPre = ({ courseware }: PreviewProps) => (
  <CommonWebView
    withTokens
    address={(tokens) => signedAddress(mobilePage('mindmap', 'group', 'preview', courseware.node_id), tokens)}
  />
);

/**
 * This page is addressed by `resource_id`, while the one for mind maps goes by `node_id`.
 */
export const TeachDesignPre = ({ courseware }: PreviewProps) => (
  <CommonWebView
    withTokens
    address={(tokens) => signedAddress(mobilePage('paper_mobile', 'teach_design', courseware.resource_id), tokens)}
  />
);

export function NotePre({ courseware: { node_id, group_id }, role }: PreviewProps) {
  // The page learns from its address whether the user may write, so the role has to be judged
  // before the address is built.
  const mode = judgeRoleHasCourseOperationWeight(role) ? 'edit' : 'preview';
  const address = localPage(localPath('note', { node_id, group_id, type: 'course', mode }));
  return (
    <WritingPlace>
      <CommonWebView withTokens address={address} handlers={localPageHandlers} />
    </WritingPlace>
  );
}

const officeAddress = (item: Courseware) => dispatchAsync(HomeActions.getOfficeNodeUrl({ item, is_class: true }));

/** The preview service is no part of the school, and knows no user. */
export function OfficePre({ courseware }: PreviewProps) {
  const { node_id = '', courseware_name: name, resource_id: quote_id, mimetype } = courseware;
  const { data: address, ...answer } = useQuery(officeAddress, { node_id, name, quote_id, mimetype }, { once: true });
  // There is no string while the address is loading or when the request gives none, so the web
  // view is mounted only once it has something to open.
  return <QueryView {...answer}>{typeof address === 'string' && <CommonWebView address={address} />}</QueryView>;
}
