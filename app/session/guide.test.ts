/*
 * An entry for another version, or one that is not valid JSON, counts like none at all: the guide
 * was not shown.
 */
import { storage } from '#/platform/storage';
import { hasGuide, setGuideShown } from './guide';

test('the guide counts as shown for one version of the app', async () => {
  expect(await hasGuide()).toBe(false);
  await setGuideShown();
  expect(await hasGuide()).toBe(true);
  await storage.set({ GUIDE_SHOW: '{"version":"0.1"}' });
  expect(await hasGuide()).toBe(false);
  await storage.set({ GUIDE_SHOW: '{' });
  expect(await hasGuide()).toBe(false);
});
