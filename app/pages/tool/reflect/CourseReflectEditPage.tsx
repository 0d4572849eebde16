/*
 * Hosts the web editor for a reflection and answers its messages. When the editor asks for the
 * reflection, the loaded text also becomes the base of a later merge; on submit the latest text is
 * loaded again and merged with what was written before it is sent. A failure shows a toast and
 * leaves the editor open.
 */
import type { NativeStackScreenProps } from '@react-navigation/native-stack';
import { useRef, useState } from 'react';
import { useSubmit, useUnsaved } from '#/components';
import { createFormMerge, mergeReflections } from '#/domain/formMerging';
import type { ReflectionText } from '#/domain/reflections';
import { toast_fail, toast_success, withSpinner } from '#/feedback/toast';
import { localPageHandlers } from '#/flows/pageCalls';
import { toolHandlers } from '#/flows/toolPages';
import { HomeApi } from '#/net/api';
import { localPath } from '#/net/localPath';
import { WebPage } from '#/parts/web/WebPage';
import { localPage } from '#/platform/localPage';
import { currentScreen } from '#/session/navigation';
import type { Routes } from '#/session/routes';

/**
 * These values come from the web page, so their types are unknown until the submit handler has
 * checked them.
 */
type Submitted = { title?: unknown; content?: unknown };

/** The editor for a reflection. It closes once the server has accepted the text. */
export default function CourseReflectEditPage({ route }: NativeStackScreenProps<Routes, 'courseReflectEdit'>) {
  const { group_id, reflect_id = '' } = route.params;
  const { submit } = useSubmit();
  const [isUnsaved, setUnsaved] = useState(false);
  useUnsaved(isUnsaved);

  // Until a reflection has been opened there is no base to compare with, and the written text is
  // used as it is.
  const mergeInto = useRef((written: ReflectionText, _latest: ReflectionText) => written);
  const loadLatest = () => toolHandlers.reflection({ reflect_id, group_id });
  const open = async () => {
    const opened = await loadLatest();
    // A ref keeps the base across renders without causing one.
    if (opened) mergeInto.current = createFormMerge(opened, mergeReflections);
    return opened;
  };

  /** Keeps what was changed on another device since. */
  async function update(written: ReflectionText) {
    // If the latest text cannot be loaded, nothing is sent: the result is undefined, which `save`
    // reports as a failure.
    const latest = await loadLatest();
    if (latest)
      return HomeApi.updateMyRethink({
        ...mergeInto.current(written, latest),
        group_id,
        rethinkId: reflect_id,
        outline: '',
      });
  }
  async function save(title: string, content: string) {
    // Taken before the request, so that success closes this editor and not a screen opened
    // meanwhile.
    const screen = currentScreen();
    const answer = await (reflect_id
      ? update({ title, content })
      : HomeApi.createMyRethink({ group_id, title, content, outline: '' }));
    if (!answer?.success) return toast_fail(`教学反思${title}因“网络无连接”提交失败，请重新提交`);
    toast_success(`教学反思${title}提交成功`);
    screen.close();
  }
  const handlers = {
    onAsk: (call: Parameters<typeof localPageHandlers.onAsk>[0]) =>
      call.name === 'reflection' ? open() : localPageHandlers.onAsk(call),
    // Anything but a literal `true` counts as saved.
    onUnsaved: (message: { isUnsaved?: unknown }) => setUnsaved(message.isUnsaved === true),
    /** The editor stays locked until this has ended. */
    async onReflectEditSubmit({ title, content }: Submitted) {
      if (typeof title !== 'string' || typeof content !== 'string') return;
      // `submit` ignores a second call, and one from a page that is closing: then there is nothing to wait for.
      let saving: Promise<unknown> = Promise.resolve();
      submit(() => {
        saving = withSpinner(() => save(title, content));
        return saving;
      });
      // `saving` must have been replaced by now, which requires `submit` to call its function
      // synchronously; otherwise this would wait only for the resolved placeholder.
      await saving;
    },
  };
  const path = localPath('reflect', reflect_id ? { mode: 'edit', reflect_id } : { mode: 'add' });
  return <WebPage withTokens isSlow address={localPage(path)} handlers={handlers} />;
}
