import { useEffect, useRef, useState } from 'react';
import { useSelector } from 'react-redux';
import { HomeActions, ImActions } from '#/actions';
import { confirmDiscard } from '#/components';
import { playingCourseware } from '#/domain/classroom';
import { adjacentCourseware } from '#/domain/classroomCourseware';
import type { Course, LiveClass, ResourceNode } from '#/domain/records';
import { class_last_courseware_point, class_next_courseware_point } from '#/domain/trackingPoints';
import { childrenOf, NodeType, nodeOf, rootOf } from '#/domain/tree';
import { TAUGHT } from '#/domain/treeStatus';
import { toastNoClass } from '#/feedback/classroom';
import { dispatchWithSpinner, toast_info } from '#/feedback/toast';
import { toBuriedPoint } from '#/net/analytics';
import { useIsUploading } from '#/parts/web/UnsavedWarning';
import { dispatch, readState } from '#/session/session';
import type { RootState } from '#/state';

const TAUGHT_AFTER_MS = 60_000;

/** Marks courseware as taught once it was shown for a minute. */
function useTaughtMark() {
  const timer = useRef<ReturnType<typeof setTimeout>>(undefined);
  useEffect(() => () => clearTimeout(timer.current), []);
  return ({ id: node_id, finish_teaching }: ResourceNode, { id: course_id, group_id }: LiveClass) => {
    clearTimeout(timer.current);
    if (finish_teaching === TAUGHT) return;
    timer.current = setTimeout(() => {
      const open = readState(({ home }) => home.liveClass);
      if (open.id === course_id && playingCourseware(open)?.node_id === node_id)
        dispatch(HomeActions.updateCourseware({ group_id, course_id, node_id, content: { finish_teaching: TAUGHT } }));
    }, TAUGHT_AFTER_MS);
  };
}

/** Plays a resource to the class, or shows it on this phone only. */
function usePlay(liveClass: LiveClass | undefined, isPreview: boolean) {
  const markTaught = useTaughtMark();
  return (node: ResourceNode) => {
    const courseware = {
      node_id: node.id,
      parent_id: node.parent_id,
      resource_id: node.quote_id,
      group_id: node.group_id,
      course_id: liveClass?.id,
      courseware_type: node.type,
      courseware_name: node.name,
      mimetype: node.mimetype,
    };
    if (isPreview) return dispatch(ImActions.setIMPlayCourseware(courseware));
    if (!liveClass) return toastNoClass();
    dispatchWithSpinner(HomeActions.playCourseware(courseware));
    markTaught(node, liveClass);
  };
}

/** The course's resources as a teacher goes through them in class, folder by folder. */
export function useSequence(course: Course, liveClass: LiveClass | undefined, isPreview: boolean) {
  const tree = useSelector(({ home }: RootState) => home.courseResources);
  const { node_id: playing, courseware_name } = useSelector(({ im }: RootState) => im.playCourseware);
  const [chosen, setChosen] = useState<string>();
  /** The title of the last choice, shown until something else plays. */
  const [heading, setHeading] = useState<{ playing?: string; title?: string }>();
  const isUploading = useIsUploading();
  const playNow = usePlay(liveClass, isPreview);
  /** What plays next replaces a note on this screen, and a picture on its way there would be lost. */
  const play = (node: ResourceNode) => (isUploading ? confirmDiscard(() => playNow(node)) : playNow(node));
  // Otherwise the old title would return when the same courseware plays again later.
  // biome-ignore lint/correctness/useExhaustiveDependencies: runs when something else plays
  useEffect(() => setHeading(undefined), [playing]);

  const root = rootOf(tree);
  const folder = nodeOf(tree, chosen) ?? root;
  const rows = childrenOf(tree, folder?.id);
  const parent = folder === root ? undefined : (nodeOf(tree, folder?.parent_id) ?? root);

  const showTitle = (title?: string) => setHeading({ playing, title });
  const openFolder = (next: ResourceNode) => {
    setChosen(next.id);
    showTitle(next === root ? course.name : next.name);
  };
  return {
    title: (heading && heading.playing === playing ? heading.title : courseware_name) ?? course.name ?? '',
    /** the resource that is playing */
    node: nodeOf(tree, playing),
    rows,
    /** the folder that contains the rows; undefined at the top level */
    folder: parent && { id: folder?.id, name: folder?.name, goUp: () => openFolder(parent) },
    choose(node: ResourceNode) {
      if (node.type === NodeType.folder) openFolder(node);
      else if (node.id === playing) showTitle(node.name);
      else play(node);
    },
    step(direction: 1 | -1) {
      const found = adjacentCourseware(rows, playing, direction);
      if ('remind' in found) return toast_info(found.remind);
      toBuriedPoint(direction < 0 ? class_last_courseware_point() : class_next_courseware_point(), { group: course });
      play(found.node);
    },
  };
}
