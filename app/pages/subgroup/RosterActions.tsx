/*
 * Gives teachers the buttons below a roster: one to add a group or, while members are being
 * selected, those to move or remove them. The selection object decides which bar appears and
 * whether the move dialog is open. Its change method runs the removal request, while the new group
 * is created here and followed by a refresh of the roster.
 */
import { BarButton, BottomBar, BUTTON_TYPE, type Pager, useSubmit } from '#/components';
import type { SubgroupSchema } from '#/domain/records';
import { confirmRemoval } from '#/feedback/dialog';
import { toast_success } from '#/feedback/toast';
import { addSubgroup } from '#/flows/course/subgroups';
import { HomeApi } from '#/net/api';
import { MoveMemberModal } from '#/parts/member/MoveMemberModal';
import { SelectionBar } from '#/parts/member/SelectionBar';
import type { MemberSelection } from '#/parts/member/useMemberSelection';
import { newSubgroup } from './newSubgroup';
import { type RosterGroup, UNGROUPED } from './roster';

type RosterActionsProps = {
  schema: SubgroupSchema;
  pager: Pager;
  groups: RosterGroup[];
  /** the group whose members are shown */
  shownGroup: RosterGroup;
  selection: MemberSelection;
};

/** Lets teachers add a group, and move the selected members to another one or to none. */
export function RosterActions({ schema, pager, groups, shownGroup, selection }: RosterActionsProps) {
  const { id: subgroup_schemas_id, group_id } = schema;
  const { ids: user_ids } = selection;
  const creating = useSubmit();
  const create = () =>
    creating.submit(async () => {
      // A falsy result means there is no group to add, so it ends without a request or a message.
      const subgroup = await newSubgroup(schema);
      if (!subgroup) return;
      const answer = await addSubgroup(subgroup);
      // Success is reported and the roster reloaded just for a confirmed answer; a missing answer
      // stops here too.
      if (!answer?.success) return;
      toast_success('添加小组成功');
      pager.refresh();
    });
  // Shared by the bottom bar and the move dialog, so a teacher can add a target group without
  // leaving the dialog. It also stays busy while the roster reloads, until the new group can
  // appear among the targets.
  const createButton = { text: '+新增小组', busy: creating.busy || pager.busy, onPress: create };

  const remove = () => {
    // Comes before the dialog, so nobody is asked to confirm the removal of no members.
    if (selection.toastIfNoneSelected()) return;
    // Removing takes members out of the shown group, so the button is hidden for the ungrouped
    // ones, who have no group to leave. The request uses the ids selected when the dialog was
    // opened.
    confirmRemoval('提示', `选中成员将从${shownGroup.group_name ?? ''}中移除，移至未分组`, () =>
      selection.change(() => HomeApi.removeSubgroupMember({ group_id, subgroup_groups_id: shownGroup.id, user_ids })),
    );
  };
  return (
    <>
      {selection.isSelecting ? (
        <SelectionBar selection={selection}>
          {shownGroup.id !== UNGROUPED.id && (
            <BarButton text="移除成员" type={BUTTON_TYPE.WARNING} ghost busy={selection.busy} onPress={remove} />
          )}
        </SelectionBar>
      ) : (
        <BottomBar>
          <BarButton {...createButton} />
        </BottomBar>
      )}
      {selection.isMoving && (
        <MoveMemberModal
          selection={selection}
          targets={groups
            .filter(({ id }) => id !== UNGROUPED.id)
            .map(({ id, group_name = '' }) => ({ id, name: group_name }))}
          start={shownGroup.id}
          icon="group"
          missing="请选择小组"
          create={createButton}
          move={(subgroup_groups_id) =>
            HomeApi.moveSubgroupMember({ group_id, subgroup_schemas_id, subgroup_groups_id, user_ids })
          }
        />
      )}
    </>
  );
}
