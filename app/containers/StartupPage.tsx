/*
 * Decides from the stored records which screen comes first, and replaces the spinner with it.
 * `chooseTarget` stops at the first thing that is missing, and the effect then opens its answer
 * and follows the address from the browser. On the way to `root` it also prefetches data and
 * brings back saved screens. Whatever happens, `FirstScreenReady` is told at the end.
 */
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
import { storedSchool } from '#/session/records';
import type { Routes } from '#/session/routes';
import { enterSchool, saveCurrentSchool } from '#/session/school';
import { dispatch } from '#/session/session';
import { resumeLogin } from '#/session/signIn';
import { storedSpace, TEACHING_SPACE } from '#/session/space';
import { FirstScreenReady } from './firstScreen';
import { isCourseListPath, openFromPath, prefetchFor, screenAfterSchool } from './navigation/addresses';
import { loadFamilies, loadFirstFamily } from './navigation/family';
import { restoreScreens, savedScreens } from './navigation/reopen';

/** Gives the browser time to paint the new screen. */
const PAINT_MS = 20;

type Target = 'schoolSelect' | 'signIn' | 'identitySelect' | 'root';

/** The app needs a school first, then a sign-in, then a space. */
async function chooseTarget(): Promise<Target> {
  const stored = await storedSchool.read();
  if (!stored?.school) return 'schoolSelect';

  // Addresses are reused only if this very version stored them. A record of version 0.9 is fetched
  // anew even if its addresses are complete.
  if (stored.version === APP_VERSION && !isEmpty(stored.apis)) {
    enterSchool(stored);
  } else {
    const apis = await getCurrentSchoolApi(stored.school.code);
    if (!apis) {
      toast_info(t('app:containers.sub_page.startup.judgeAppStatus.toast'));
      return 'schoolSelect';
    }
    // Stored only after the fetch has succeeded, so a failure leaves the old record in place and
    // the next start tries again.
    await saveCurrentSchool({ school: stored.school, apis, version: APP_VERSION });
  }

  if (!(await resumeLogin())) return 'signIn';

  // Any value but `1`, null included, means the teaching space, even if an older choice is still
  // stored.
  const space = (await storage.get('need_select_space')) === '1' ? await storedSpace() : TEACHING_SPACE;
  if (!space) return 'identitySelect';
  dispatch(HomeActions.setSelectSpace(space));
  return 'root';
}

/** Shows a spinner until the app knows which screen to open. */
export default function StartupPage({ navigation, route }: NativeStackScreenProps<Routes, 'init'>) {
  const opened = route.params?.opened;
  const setReady = useContext(FirstScreenReady);
  // The initializer runs once, during the first render, so the code of the course list starts
  // loading before the effect. For other addresses the value is false.
  const [coursePages] = useState(() => isCourseListPath(opened) && loadFirstFamily());
  useEffect(() => {
    const open = async (target: Target) => {
      // Returns before `openFromPath`: `/helper` asks only for a sign-in, and would open above the
      // choice of a space.
      if (target === 'identitySelect') {
        const title = t('app:containers.sub_page.startup.jumpToRoot.title');
        return navigation.replace(target, { isLogin: true, title });
      }
      if (target === 'schoolSelect') navigation.replace(target, { next: screenAfterSchool(opened) });
      else if (target === 'signIn') navigation.replace(target, { notice: await takeNotice().catch(() => undefined) });
      else {
        const prefetched = prefetchFor(opened);
        const screens = savedScreens(opened);
        const enter = () => navigation.replace(target, { covered: isCourseListPath(opened) });
        if (prefetched) {
          // After the requests have left: the icons load while the server responds.
          await wait(0);
          void loadIcons();
        }
        // Without saved screens `root` appears at once and the waiting goes on behind it. With
        // saved ones the spinner stays until their code is there.
        if (!screens.length) enter();
        await prefetched;
        await (coursePages || (screens.length && loadFamilies()));
        if (screens.length) {
          enter();
          return restoreScreens(screens);
        }
      }
      openFromPath(opened);
    };
    lockPortrait();
    // The `catch` stands before `open`, so it covers only the choice of the target.
    void chooseTarget()
      .catch((): Target => 'schoolSelect')
      .then(open)
      .finally(() => setTimeout(() => setReady(true), PAINT_MS));
  }, [navigation, opened, coursePages, setReady]);
  return (
    <PageContainer>
      <LoadingView />
    </PageContainer>
  );
}
