/*
 * Turns groups of activities into tabs with one paged list each, and translates between the phase
 * that the page stores and the index that the tabs use. The page owns the selection.
 */
import { CustomTabs, PagedList, type Pager } from '#/components';
import type { groupByPhase, Phase } from '#/domain/appraise';
import { type AppraisalHandlers, AppraiseListItem, type ListContext } from './AppraiseListItem';

/**
 * `phase` is taken out of the row's context, because here it names the selected tab, while each
 * row receives the phase of its own group.
 */
type AppraisePhasesProps = Omit<ListContext, 'phase'> &
  AppraisalHandlers & {
    groups: ReturnType<typeof groupByPhase>;
    phase: Phase;
    onSelect: (phase: Phase) => void;
    /**
     * Shared by the lists of all tabs, since they are parts of one query.
     */
    pager: Pager;
  };

/** The activities in one tab for each phase. */
export const AppraisePhases = ({ groups, phase: selected, onSelect, pager, ...row }: AppraisePhasesProps) => (
  <CustomTabs
    source={groups.map(({ title }) => title)}
    selected={groups.findIndex(({ phase }) => phase === selected)}
    onSelect={(index) => onSelect(groups[index]?.phase ?? selected)}
  >
    {groups.map(({ phase, rows }) => (
      <PagedList
        key={phase}
        data={rows}
        keyExtractor={({ id }) => id}
        placeholder="暂无评价活动"
        renderItem={({ item }) => <AppraiseListItem item={item} phase={phase} {...row} />}
        pager={pager}
      />
    ))}
  </CustomTabs>
);
