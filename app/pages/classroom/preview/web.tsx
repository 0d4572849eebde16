/*
 * Shows one piece of courseware in a web view, with a component for each kind of content.
 * Questions and discussions first check whether a student may see them, using the course's
 * resource tree in the store, and then render through InteractivePage. Mind maps and teaching
 * designs need only a signed address. A note opens as an editor or as a polled read-only copy,
 * depending on the role, and an office file first asks for its address.
 */
import { useEffect, useRef } from 'react';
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
import { HomeApi } from '#/net/api';
import { localPath } from '#/net/localPath';
import { getApiPrefix } from '#/net/prefix';
import { analyticsHandlers, keyboardSpace } from '#/parts/web/pageHandlers';
import { UnsavedWarning } from '#/parts/web/UnsavedWarning';
import { useMessageTarget } from '#/parts/web/useMessageTarget';
import { localPage } from '#/platform/localPage';
import { dispatch, dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { useTree } from '../useTree';
import type { PreviewProps } from './props';

const PUBLIC = 2;

/** An interactive web page that gets messages about the live class. */
function InteractivePage(page: Pick<CommonWebViewProps, 'address' | 'handlers' | 'extraJavaScript'>) {
  const view = useRef<CommonWebViewRef>(null);
  // The hook gets the same ref as the web view below, so both work on one page instance.
  const targetHandlers = useMessageTarget(view, true);
  // The message handlers are spread last, so they win over a page handler of the same name.
  return <CommonWebView ref={view} withTokens {...page} handlers={{ ...page.handlers, ...targetHandlers }} />;
}

const useCourse = () => useSelector(({ home }: RootState) => home.course);

/** Whether a courseware is published as a task, and whether it is public. */
function useVisibility({ node_id, public: publicState }: Partial<Courseware>) {
  const node = useSelector(({ home }: RootState) => nodeOf(home.courseResources, node_id));
  // Either record can make the courseware public: the one passed in or its node in the tree.
  // Without a node, a courseware with state 2 gives isPublished false and isPublic true, so an
  // unloaded tree looks the same as an unpublished task.
  return { isPublished: Boolean(node?.published), isPublic: [publicState, node?.public].includes(PUBLIC) };
}

/** Shown instead of courseware that students may not see. While the course's resources load, that isn't known yet. */
function Unavailable({ reason, group_id = '' }: { reason: string; group_id?: string }) {
  // The query fills the tree that useVisibility reads. When the node arrives and permits access,
  // the calling component renders its page in place of this one.
  return (
    <QueryView {...useTree(group_id)}>
      <EmptyListView title={reason} />
    </QueryView>
  );
}

export function QAPre({ courseware, role }: PreviewProps) {
  const course = useCourse();
  const { isPublished } = useVisibility(courseware);
  const { group_id } = courseware;
  // Being public doesn't open questions to students, unlike discussions below; only publishing
  // does. Other roles skip the check.
  if (role === STUDENT && !isPublished)
    return <Unavailable reason="无法查看作业/测练内容，需要教师发布任务后才能查看" group_id={group_id} />;
  return (
    <InteractivePage
      address={(tokens) => classQuestionsAddress(getApiPrefix('base_mobilepage'), courseware, role, course, tokens)}
      extraJavaScript={classScript(course)}
      handlers={{
        ...analyticsHandlers,
        // Reloads the tree, so that the published state read above follows a change made inside
        // the page. Without a group_id the call does nothing.
        onRefreshResource: () => group_id && dispatch(HomeActions.getGroupResources({ group_id })),
      }}
    />
  );
}

export function DiscussPre({ courseware, role }: PreviewProps) {
  const course = useCourse();
  const { isPublished, isPublic } = useVisibility(courseware);
  // A student is turned away only if both flags are false; one of them is enough to open the
  // discussion.
  if (role === STUDENT && !isPublished && !isPublic)
    return <Unavailable reason="任务不存在或未发布、未公开" group_id={courseware.group_id} />;
  return (
    <InteractivePage
      address={(tokens) => classDiscussionAddress(getApiPrefix('base_mobilepage'), courseware, role, course, tokens)}
      extraJavaScript={classScript(course)}
      handlers={{ ...analyticsHandlers, ...keyboardSpace }}
    />
  );
}

export const MindMapPre = ({ courseware }: PreviewProps) => (
  <CommonWebView
    withTokens
    address={(tokens) => signedAddress(mobilePage('mindmap', 'group', 'preview', courseware.node_id), tokens)}
  />
);

export const TeachDesignPre = ({ courseware }: PreviewProps) => (
  <CommonWebView
    withTokens
    address={(tokens) => signedAddress(mobilePage('paper_mobile', 'teach_design', courseware.resource_id), tokens)}
  />
);

/**
 * The editor and the followed copy open the same local page and differ only in the mode parameter.
 */
const noteAddress = ({ node_id, group_id }: Partial<Courseware>, mode: 'edit' | 'preview') =>
  localPage(localPath('note', { node_id, group_id, type: 'course', mode }));

/**
 * Only the editing branch can hold unsaved input, so only it is wrapped in the warning. Everybody
 * else gets the copy that polls.
 */
export const NotePre = ({ courseware, role }: PreviewProps) =>
  judgeRoleHasCourseOperationWeight(role) ? (
    <UnsavedWarning>
      <CommonWebView withTokens address={noteAddress(courseware, 'edit')} handlers={localPageHandlers} />
    </UnsavedWarning>
  ) : (
    <FollowedNote courseware={courseware} />
  );

/** No event reports what a teacher writes. */
const NOTE_POLL_MS = 5000;

/** A note as students see it while a teacher goes on writing. */
function FollowedNote({ courseware }: Pick<PreviewProps, 'courseware'>) {
  const { node_id = '' } = courseware;
  const view = useRef<CommonWebViewRef>(null);
  const { data, ...answer } = useQuery(HomeApi.queryNote, { node_id }, { pollMs: NOTE_POLL_MS });
  const content = data?.resource.content;
  useEffect(() => {
    // Before the first answer there is no web view, so the ref is null and nothing is posted.
    // Afterwards the effect depends on the content alone: a poll that brings the same value leaves
    // the page untouched.
    view.current?.postMessage(JSON.stringify({ handlerName: 'onNewData', data: { content } }));
  }, [content]);
  // onAsk returns the content of the latest render, which covers a page that wasn't ready yet when
  // the effect posted.
  return (
    <QueryView {...answer}>
      {data && (
        <CommonWebView
          ref={view}
          withTokens
          address={noteAddress(courseware, 'preview')}
          handlers={{ onAsk: () => ({ content }) }}
        />
      )}
    </QueryView>
  );
}

const officeAddress = (item: Courseware) => dispatchAsync(HomeActions.getOfficeNodeUrl({ item, is_class: true }));

/** The preview service doesn't belong to the school, so it gets no tokens. */
export function OfficePre({ courseware }: PreviewProps) {
  const { node_id = '', courseware_name: name, resource_id: quote_id, mimetype } = courseware;
  const { data: address, ...answer } = useQuery(officeAddress, { node_id, name, quote_id, mimetype }, { once: true });
  // Only a string is used as an address; any other answer leaves the QueryView without a page.
  return <QueryView {...answer}>{typeof address === 'string' && <CommonWebView address={address} />}</QueryView>;
}
