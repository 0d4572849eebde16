/*
 * Keeps an open check-in on screen with two tabs: one for its code and settings, one for the
 * students present. useCheckInSettings owns the settings and the functions that change them, while
 * the student query runs here and passes its result and pager down. The header's back press and
 * the button share one way out, which asks for confirmation and closes the check-in on the server
 * before leaving.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { colors, sizes } from '#/assets/theme';
import { CustomTabs, Header, PageContainer, RoundButton, TABS_TYPE, useQuery } from '#/components';
import { BY_TAP } from '#/domain/checkIns';
import { cancelButton, confirmButton, showAlertDialog } from '#/feedback/dialog';
import { withSpinner } from '#/feedback/toast';
import { HomeApi } from '#/net/api';
import { currentScreen, push } from '#/session/navigation';
import type { Routes } from '#/session/routes';
import { CheckedInList } from './CheckedInList';
import { CheckInCodePanel } from './CheckInCodePanel';
import { useCheckInSettings } from './useCheckInSettings';

const POLL_MS = 5000;

/** A check-in while it is open: how students check in, and who has done so. */
export default function CourseCheckInRepairPage({ route }: NativeStackScreenProps<Routes, 'courseSignRepair'>) {
  const { item, isNew, title } = route.params;
  const place = { group_id: item.group_id, course_id: item.course_id, register_id: item.id };
  const { settings, changeCode, changeWay } = useCheckInSettings(item, isNew);
  // Queried above the tabs, so polling doesn't depend on which of them is selected.
  const { data: students, ...pager } = useQuery(HomeApi.getRegisterStudent, place, { pollMs: POLL_MS });
  const [tab, setTab] = useState(0);

  const end = () => {
    // Captured before the dialog and the request. When the answer arrives, the closing event may
    // already have removed this screen, and looking up the current one then would close the page
    // beneath.
    const screen = currentScreen();
    const endAndLeave = async () => {
      // Without an answer, as when the connection drops, the page stays open and the teacher can
      // press the button again.
      const answer = await HomeApi.registerClose(place);
      // The event about the end closes this screen, too, whichever comes first.
      if (answer) screen.close();
    };
    showAlertDialog('提示', '确定结束签到吗?', [
      cancelButton(),
      confirmButton('确定', () => void withSpinner(endAndLeave)),
    ]);
  };

  return (
    <PageContainer>
      <Header title={title} onBackPress={end} />
      <View style={styles.content}>
        <CustomTabs
          source={[settings.sign_in_type === BY_TAP ? '一键签到' : '签到码', '签到详情']}
          type={TABS}
          textStyle={styles.tab}
          showLine={false}
          selected={tab}
          onSelect={setTab}
        >
          <CheckInCodePanel register_id={item.id} settings={settings} changeCode={changeCode} changeWay={changeWay} />
          <CheckedInList
            students={students?.result}
            pager={pager}
            onChange={() => push('courseSignDetail', { item, title: '签到列表' })}
          />
        </CustomTabs>
      </View>
      <View style={styles.end}>
        <RoundButton text="结束签到" onPress={end} />
      </View>
    </PageContainer>
  );
}

/**
 * Defined below the component, which is fine as it is read only when the page renders, after the
 * module has been evaluated.
 */
const TABS = { ...TABS_TYPE.DEFAULT, bgColor: colors.BG };
const styles = StyleSheet.create({
  // The button stands on the lower edge of the card.
  content: { flex: 1, marginBottom: 55 + 12 },
  tab: { fontSize: sizes.MainTitleFont },
  end: { position: 'absolute', bottom: 12, alignSelf: 'center' },
});
