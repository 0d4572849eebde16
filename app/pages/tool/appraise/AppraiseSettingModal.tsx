/*
 * Shows the settings and actions for one activity in a dialog and passes every choice on to the
 * page, which sends the requests and decides when to close. A revoked activity can only be
 * launched again or deleted.
 */
import { StyleSheet } from 'react-native';
import { BUTTON_TYPE, Button, DialogCard, SelectRow, SettingItem } from '#/components';
import { type Appraisal, Phase } from '#/domain/appraise';
import { YES } from '#/domain/yesNo';

const yesNoOptions = [
  { label: '是', value: true },
  { label: '否', value: false },
];

type AppraiseSettingModalProps = {
  /**
   * Its visibility to students is read from here and not kept as state, so the selection changes
   * only once the page passes in another item.
   */
  item: Appraisal;
  /** the phase of the tab from which it was opened */
  status: Phase;
  onClose: () => void;
  onChangePublic: (isVisible: boolean) => unknown;
  onCloneAppraise: () => void;
  onUpdateAppraise: () => void;
  /**
   * Serves both wordings of the warning button. The page tells deleting from revoking by the
   * phase.
   */
  onDeleteAppraise: () => void;
};

/** The menu of an activity for the staff of the course. */
export function AppraiseSettingModal({ item, status, onClose, ...handlers }: AppraiseSettingModalProps) {
  const isRevoked = status === Phase.revoked;
  return (
    <DialogCard label="评价设置" onClose={onClose}>
      {!isRevoked && (
        <SelectRow
          name="评价结果对学生是否可见"
          data={yesNoOptions}
          value={item.is_judge_result_visiable === YES}
          onValueChange={(isVisible) => void handlers.onChangePublic(isVisible)}
        />
      )}
      <SettingItem title="再次发起评价" onPress={handlers.onCloneAppraise} />
      {!isRevoked && <SettingItem title="修改评价设置" onPress={handlers.onUpdateAppraise} />}
      <Button
        text={isRevoked ? '删除评价' : '撤销评价'}
        type={BUTTON_TYPE.WARNING}
        style={styles.button}
        onPress={handlers.onDeleteAppraise}
      />
    </DialogCard>
  );
}

const styles = StyleSheet.create({ button: { margin: 16 } });
