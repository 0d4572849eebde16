import { CustomTabs, PagedList, type Pager } from '#/components';
import { type Appraisal, inPhases, type Phase } from '#/domain/appraise';
import { type AppraisalActs, AppraiseListItem, type ListLook } from './AppraiseListItem';

type AppraisePhasesProps = Omit<ListLook, 'phase'> &
  AppraisalActs & {
    all?: Appraisal[];
    phases: Phase[];
    phase: Phase;
    onSelect: (phase: Phase) => void;
    pager: Pager;
  };

/** The activities by phase. What is in which follows the clock each time they are drawn. */
export const AppraisePhases = ({ all, phases, phase: open, onSelect, pager, ...row }: AppraisePhasesProps) => {
  const groups = inPhases(all, phases);
  return (
    <CustomTabs
      source={groups.map(({ title }) => title)}
      selected={phases.indexOf(open)}
      onSelect={(index) => onSelect(phases[index] ?? open)}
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
