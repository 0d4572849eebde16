/*
 * Offers the short form for a new ordinary question set: the basic section, with the whole course
 * as fixed assignees. Settings start from the defaults for the item's type, overlaid with `state`
 * from the advanced page. Sending checks them, reduces them with `toQuickSettings` and hands them
 * to `publishNew`. The link to the advanced page passes them on without that reduction.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { ScrollView, StyleSheet, View } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CustomPressable, Header, PageContainer, SettingItem, Title } from '#/components';
import { newSettings, type QuesTaskSettings } from '#/domain/taskSettings';
import { quickPolicy } from '#/domain/taskSettingsRules';
import { getQuickQuesTaskInfo, ordinaryWire } from '#/domain/taskSettingsWire';
import { Distribution, MarkMode } from '#/domain/tasks';
import { justQuesPublishSetting } from '#/feedback/tasks';
import { schoolNow } from '#/platform/clock';
import { replace } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { publishNew } from './newTask';
import { QuesBaseSetting } from './QuesBaseSetting';
import { Note, SendButton, styles as shared } from './rows';
import { useTaskActions } from './useTaskActions';
import { useTaskForm } from './useTaskForm';

/** Resets the settings that only the advanced page shows. */
const toQuickSettings = (settings: QuesTaskSettings): QuesTaskSettings => ({
  ...settings,
  taskDistributeType: Distribution.everybody,
  markMode: MarkMode.teacher,
  isLimitTime: false,
});

/** Publishes a question set to everybody, with only the basic settings. */
export default function QuesTaskSettingPage({
  route: { params },
}: NativeStackScreenProps<Routes, 'courseQuesTaskSetting'>) {
  const { item, state, base: opened } = params;
  // `state` is spread last, so values brought from the advanced page win over fresh defaults.
  // `base` is not used here except to be handed on again.
  const { settings, base, set, showDatePicker, picker } = useTaskForm(
    () => ({ settings: { ...newSettings(item.type, schoolNow()), ...state }, base: opened }),
    quickPolicy,
  );
  const { busy, publish } = useTaskActions(item);
  // Scope 'basic' keeps the check to this page's section. Settings from the advanced page may
  // still hold hidden choices, so they are overwritten just before sending: groups with a time
  // limit go out as everybody, marked by `MarkMode.teacher`, without a limit.
  const finish = () => {
    if (justQuesPublishSetting(settings, 'basic'))
      publish(() =>
        publishNew({ item, settings: toQuickSettings(settings), wire: ordinaryWire, toPayload: getQuickQuesTaskInfo }),
      );
  };
  // Passes `settings` as they are, not the result of `toQuickSettings`; otherwise groups, mark
  // mode and time limit would be reset by merely looking at this page.
  const showMore = () =>
    replace('courseQuesTaskMoreSetting', { item, state: settings, base, title: `${item.name}-高级发布` });
  // `QuesBaseSetting` gets no `showLimitTime`, which matches the limit being switched off on
  // sending.
  return (
    <PageContainer busy={busy}>
      <Header title="发布任务">
        <SendButton busy={busy} onPress={finish} />
      </Header>
      <ScrollView keyboardShouldPersistTaps="handled" contentContainerStyle={[shared.page, shared.sections]}>
        <View style={shared.block}>
          <QuesBaseSetting settings={settings} set={set} showDatePicker={showDatePicker} />
        </View>
        <View style={shared.block}>
          <SettingItem title="任务分配" arrow={false} extra="全体" last>
            <Note text="*在高级设置中可将任务分配给班级/小组、个人" />
          </SettingItem>
        </View>
        <CustomPressable style={styles.more} onPress={showMore}>
          <Title title="高级设置" style={shared.blue} />
          <AppIcon.right size={sizes.SmallIcon} color={colors.BLUE} />
        </CustomPressable>
      </ScrollView>
      {picker}
    </PageContainer>
  );
}

const styles = StyleSheet.create({
  more: { ...baseStyles.row_hc_vc, alignSelf: 'center', gap: 4, height: sizes.Touch, paddingHorizontal: 20 },
});
