import type { Course } from '#/domain/records';
import type { Opened } from '#/session/routes';
import { FinishButton } from './FinishButton';
import { KnowledgeBar } from './KnowledgeBar';
import { useCurrentResource } from './useCurrentResource';

type FooterProps = ReturnType<typeof useCurrentResource> & { isDark?: boolean };

/** The footer of a screen that shows a resource: its knowledge points, and the button that finishes its task. */
export const ResourceFooter = ({ opened, finishing, isDark }: FooterProps) => (
  <>
    {!opened.isSub && !opened.isDocument && (
      <KnowledgeBar
        node_id={opened.item.id}
        group_id={opened.item.group_id}
        loginRole={opened.loginRole}
        isDark={isDark}
      />
    )}
    {finishing.isNeeded && <FinishButton {...finishing} />}
  </>
);

type StudiedProps = { opened: Opened; course?: Partial<Course>; isHidden?: boolean; isDark?: boolean };

/**
 * The footer for screens that don't use `useCurrentResource` themselves. With `isHidden`, it only records the study
 * time.
 */
export function StudyTracker({ opened, course, isHidden, isDark }: StudiedProps) {
  const resource = useCurrentResource(opened, { course });
  return isHidden ? null : <ResourceFooter {...resource} isDark={isDark} />;
}
