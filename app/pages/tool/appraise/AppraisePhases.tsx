import { CustomTabs, PagedList, type Pager } from '#/components';
import { type Appraisal, groupByPhase, type Phase } from '#/domain/appraise';
import { type AppraisalHandlers, AppraiseListItem, type ListContext } from './AppraiseListItem';

type AppraisePhasesProps = Omit<ListContext, 'phase'> &
  AppraisalHandlers & {
    all?: Appraisal[];
    phases: Phase[];
    phase: Phase;
    onSelect: (phase: Phase) => void;
    pager: Pager;
  };

/** The activities in one tab for each phase, which each render computes from the clock. */
export const AppraisePhases = ({ all, phases, phase: selected, onSelect, pager, ...row }: AppraisePhasesProps) => {
  const groups = groupByPhase(all, phases);
  return (
    <CustomTabs
      source={groups.map(({ title }) => title)}
      selected={phases.indexOf(selected)}
      onSelect={(index) => onSelect(phases[index] ?? selected)}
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
};
