import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useContext, useEffect, useState } from 'react';
import { HomeActions } from '#/actions';
import { LoadingView, loadIcons, PageContainer } from '#/components';
import { isEmpty } from '#/domain/json';
import { toast_info } from '#/feedback/toast';
import { t } from '#/i18n/t';
import { getCurrentSchoolApi } from '#/net/schools';
import { APP_VERSION } from '#/platform/device';
import { takeNotice } from '#/platform/notice';
import { lockPortrait } from '#/platform/screen';
import { storage } from '#/platform/storage';
import { wait } from '#/platform/wait';
import { keptSchool } from '#/session/records';
import type { Routes } from '#/session/routes';
import { enterSchool, saveCurrentSchool } from '#/session/school';
import { dispatch } from '#/session/session';
import { resumeLogin } from '#/session/signIn';
import { keptSpace, TEACHING_SPACE } from '#/session/space';
import { askAheadFor, openAddressed, openedAfterSchool, opensCourses } from './navigation/addresses';
import { loadFamilies, loadFirstFamily } from './navigation/family';
import { keptScreens, reopen } from './navigation/reopen';
import { FirstScreenStands } from './start';

/** So long, the browser may show what was just drawn. */
const A_FRAME = 20;

type Target = 'schoolSelect' | 'signIn' | 'identitySelect' | 'root';

/** Where the app goes: it needs a school first, then somebody signed in, then a space to work in. */
async function decide(): Promise<Target> {
  const kept = await keptSchool.read();
  if (!kept?.school) return 'schoolSelect';

  if (kept.version === APP_VERSION && !isEmpty(kept.apis)) {
    enterSchool(kept);
  } else {
    const apis = await getCurrentSchoolApi(kept.school.code);
    if (!apis) {
      toast_info(t('app:containers.sub_page.startup.judgeAppStatus.toast'));
      return 'schoolSelect';
    }
    await saveCurrentSchool({ school: kept.school, apis, version: APP_VERSION });
  }

  if (!(await resumeLogin())) return 'signIn';

  const space = (await storage.get('need_select_space')) === '1' ? await keptSpace() : TEACHING_SPACE;
  if (!space) return 'identitySelect';
  dispatch(HomeActions.setSelectSpace(space));
  return 'root';
}

/** The first screen: it shows nothing but that the app is on its way, and always gives way to another one. */
export default function StartupPage({ navigation, route }: NativeStackScreenProps<Routes, 'init'>) {
  const opened = route.params?.opened;
  const tell = useContext(FirstScreenStands);
  const [pages] = useState(() => opensCourses(opened) && loadFirstFamily());
  useEffect(() => {
    const open = async (target: Target) => {
      if (target === 'identitySelect') {
        const title = t('app:containers.sub_page.startup.jumpToRoot.title');
        return navigation.replace(target, { isLogin: true, title });
      }
      if (target === 'schoolSelect') navigation.replace(target, { next: openedAfterSchool(opened) });
      else if (target === 'signIn') navigation.replace(target, { notice: await takeNotice().catch(() => undefined) });
      else {
        const answers = askAheadFor(opened);
        const screens = keptScreens(opened);
        const enter = () => navigation.replace(target, { covered: opensCourses(opened) });
        if (answers) {
          // What else the courses need is made ready while the school answers: its questions leave first.
          await wait(0);
          void loadIcons();
        }
        if (!screens.length) enter();
        await answers;
        await (pages || (screens.length && loadFamilies()));
        if (screens.length) {
          enter();
          return reopen(screens);
        }
      }
      openAddressed(opened);
    };
    lockPortrait();
    void decide()
      .catch((): Target => 'schoolSelect')
      .then(open)
      .finally(() => setTimeout(() => tell(true), A_FRAME));
  }, [navigation, opened, pages, tell]);
  return (
    <PageContainer>
      <LoadingView />
    </PageContainer>
  );
}
