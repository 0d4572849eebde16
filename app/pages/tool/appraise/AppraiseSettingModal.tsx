import { StyleSheet } from 'react-native';
import { BUTTON_TYPE, Button, DialogCard, SelectRow, SettingItem } from '#/components';
import { type Appraisal, Phase } from '#/domain/appraise';
import { YES } from '#/domain/yesNo';

const answers = [
  { label: '是', value: true },
  { label: '否', value: false },
];

type AppraiseSettingModalProps = {
  item: Appraisal;
  /** the phase in which the user has found the activity */
  status: Phase;
  onClose: () => void;
  onChangePublic: (isVisible: boolean) => unknown;
  onCloneAppraise: () => void;
  onUpdateAppraise: () => void;
  onDeleteAppraise: () => void;
};

/** What the staff can change about an activity. */
export function AppraiseSettingModal({ item, status, onClose, ...acts }: AppraiseSettingModalProps) {
  const isRevoked = status === Phase.revoked;
  return (
    <DialogCard label="评价设置" onClose={onClose}>
      {!isRevoked && (
        <SelectRow
          name="评价结果对学生是否可见"
          data={answers}
          value={item.is_judge_result_visiable === YES}
          onValueChange={(isVisible) => void acts.onChangePublic(isVisible)}
        />
      )}
      <SettingItem title="再次发起评价" onPress={acts.onCloneAppraise} />
      {!isRevoked && <SettingItem title="修改评价设置" onPress={acts.onUpdateAppraise} />}
      <Button
        text={isRevoked ? '删除评价' : '撤销评价'}
        type={BUTTON_TYPE.WARNING}
        style={styles.button}
        onPress={acts.onDeleteAppraise}
      />
    </DialogCard>
  );
}

const styles = StyleSheet.create({ button: { margin: 16 } });
