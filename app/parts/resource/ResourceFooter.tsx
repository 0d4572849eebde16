import { FinishButton } from './FinishButton';
import { KnowledgeBar } from './KnowledgeBar';
import type { useCurrentResource } from './useCurrentResource';

/** Stands at the end of a screen that shows a resource: the button of its task, and what one learns from it. */
export const ResourceFooter = ({ opened, finishing }: ReturnType<typeof useCurrentResource>) => (
  <>
    {!opened.isSub && !opened.isDocument && (
      <KnowledgeBar node_id={opened.item.id} group_id={opened.item.group_id} loginRole={opened.loginRole} />
    )}
    {finishing.isNeeded && <FinishButton {...finishing} />}
  </>
);
