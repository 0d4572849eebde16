import { useEffect, useEffectEvent } from 'react';
import { HomeActions } from '#/actions';
import { useOnStale } from '#/components';
import type { Course, ResourceNode } from '#/domain/records';
import { STUDENT } from '#/domain/roles';
import type { Opened } from '#/session/routes';
import { dispatch, readState } from '#/session/session';
import { useFinishing } from './useFinishing';

type Options = { isMedia?: boolean; media_id?: string; course?: Partial<Course> };

/**
 * For every screen that shows a resource: records study time for it while it is open. Pass the result to
 * `ResourceFooter`.
 */
export function useCurrentResource(opened: Opened, options: Options = {}) {
  const { item, isCourse, isSub, loginRole, showFinish, needFinish: hadTask = showFinish } = opened;
  const { id, group_id } = item;
  const record = () => {
    if (isCourse && id) dispatch(HomeActions.recordCurrentNode(item as ResourceNode));
  };
  const open = useEffectEvent(record);
  // Another resource may have been opened above this one.
  useOnStale(record);
  useEffect(() => {
    if (!isCourse || !id) return;
    open();
    return () => {
      // The next resource may have opened already.
      if (readState(({ home }) => home.courseCurrentNode.id) === id) dispatch(HomeActions.clearCurrentNode());
    };
  }, [isCourse, id]);

  // Screens without the button, such as those of question sets, leave `hadTask` out.
  const mayHaveTask = loginRole === STUDENT && hadTask !== undefined;
  const resource = mayHaveTask && id && group_id ? { ...item, id, group_id } : undefined;
  return { opened, finishing: useFinishing(resource, { isSub, hadTask, ...options }) };
}
