/*
 * Shows the trash with a multiple selection and the buttons that act on it. `ticked` is what the
 * user selected, while the list, the buttons and the requests use `chosen`, the part of it that is
 * still in the trash. So the selection shrinks by itself when the store changes after a request.
 * Restoring and deleting for good share one `submit` and thus one `busy` state.
 */
import { useState } from 'react';
import { StyleSheet } from 'react-native';
import { useSelector } from 'react-redux';
import { HomeActions } from '#/actions';
import { colors } from '#/assets/theme';
import { BarButton, CheckCircleItem, type Pager, Title, useSubmit } from '#/components';
import { trashedDocuments } from '#/domain/documents';
import { nodeOf } from '#/domain/tree';
import { confirmRemoval } from '#/feedback/dialog';
import { isAllChosen, toggled } from '#/parts/choice/selection';
import { push } from '#/session/navigation';
import { dispatchAsync } from '#/session/session';
import type { RootState } from '#/state';
import { DiskBar, Quota } from './DiskBar';
import { DocumentList } from './DocumentList';

/** Deleted documents: the user can restore them or delete them for good. */
export function DocumentDeletes({ pager }: { pager: Partial<Pager> }) {
  const nodes = useSelector(({ home }: RootState) => trashedDocuments(home.documents));
  const [ticked, setTicked] = useState<string[]>([]);
  const { busy, submit } = useSubmit();

  // Restored and deleted documents are no longer in the list.
  const chosen = ticked.filter((id) => nodeOf(nodes, id));
  // The test of the length keeps the box unticked in an empty trash, where nothing is chosen and
  // nothing is left to choose.
  const isAll = chosen.length > 0 && isAllChosen(nodes, chosen);
  // Set only for a single choice: `['a']` gives the node `a`, while `[]` and `['a', 'b']` give
  // undefined. It allows the dialog to name the file, and the button for a target folder to
  // appear.
  const [only] = chosen.length === 1 ? nodes.filter(({ id }) => id === chosen[0]) : [];

  // Takes the place of the pager's own `refresh` in the list, so that reloading also clears the
  // ticks.
  const refresh = () => {
    setTicked([]);
    pager.refresh?.();
  };
  const restore = () => submit(() => dispatchAsync(HomeActions.trashDocument({ node_ids: chosen })));
  // The request uses `chosen` from the render in which the button was pressed, so what is deleted
  // is what the question was about, even if the list changes meanwhile.
  const remove = () =>
    confirmRemoval('请确认', only ? `是否确认将文件"${only.name}"永久删除？` : '是否确定将选中资源永久删除？', () =>
      submit(() => dispatchAsync(HomeActions.deleteTrashDocument({ node_ids: chosen }))),
    );

  return (
    <>
      <DocumentList
        view="trash"
        nodes={nodes}
        pager={{ ...pager, refresh }}
        checks={{ chosen, onCheck: ({ id }) => setTicked(toggled(chosen, id)) }}
        head={
          <CheckCircleItem
            checked={isAll}
            size={20}
            style={styles.all}
            onPress={(all) => setTicked(all ? nodes.map(({ id }) => id) : [])}
          >
            <Title title="全选" />
          </CheckCircleItem>
        }
      />
      <DiskBar below={<Quota />}>
        {chosen.length > 0 && (
          <>
            {only && (
              <BarButton text="恢复至..." ghost onPress={() => push('documentMove', { item: only, type: 'resume' })} />
            )}
            <BarButton text="恢复资源" busy={busy} onPress={restore} />
            <BarButton
              text="永久删除"
              ghost
              disabled={busy}
              style={styles.remove}
              textStyle={styles.red}
              onPress={remove}
            />
          </>
        )}
      </DiskBar>
    </>
  );
}

const styles = StyleSheet.create({
  all: { minHeight: 40, paddingHorizontal: 12 },
  remove: { borderColor: colors.RED },
  red: { color: colors.RED },
});
