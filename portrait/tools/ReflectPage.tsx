import { useEffect, useState } from 'react';
import type { ReflectionText } from '#/domain/reflections';
import { callApp, notifyApp, onUploading, submitReflection } from '../app';
import { Loaded } from '../Loaded';
import type { Route } from '../route';
import { Titled } from '../Titled';
import { RichText } from '../text/RichText';

/** Other readers of reflections expect rich text, even if nothing in it is formatted. */
const EMPTY: ReflectionText = { title: '', content: '{"blocks":[],"entityMap":{}}' };

/**
 * The app closes the page once the text is saved, and asks before the user leaves it earlier. After a failure everything
 * stays, so that the user can submit again.
 */
function Editor(initial: ReflectionText) {
  const [title, setTitle] = useState(initial.title);
  const [content, setContent] = useState(initial.content);
  const isUnsaved = title !== initial.title || content !== initial.content;
  useEffect(() => void notifyApp('onUnsaved', { isUnsaved }), [isUnsaved]);
  const [isSending, setSending] = useState(false);
  const [isUploading, setUploading] = useState(false);
  useEffect(() => void onUploading((state) => setUploading(state.isUploading)), []);
  const submit = async () => {
    setSending(true);
    await submitReflection({ title: title.trim(), content });
    setSending(false);
  };
  return (
    <>
      <button
        type="button"
        className="done"
        disabled={!title.trim() || isSending || isUploading}
        onClick={() => void submit()}
      >
        提交
      </button>
      <div className="sheet titled" inert={isSending}>
        <input
          className="heads"
          aria-label="标题"
          placeholder="请输入标题"
          value={title}
          onChange={({ target }) => setTitle(target.value)}
        />
        <RichText text={initial.content} label="教学反思" hasTools onChange={setContent} />
      </div>
    </>
  );
}

/** A teacher's reflection on their teaching: `#/reflect?mode=add`, or `?mode=edit&&reflect_id=…`. */
export function ReflectPage({ fields }: Route) {
  const isNew = fields.get('mode') !== 'edit';
  const load = async (): Promise<ReflectionText | undefined> =>
    isNew ? EMPTY : callApp('reflection', { reflect_id: fields.get('reflect_id') ?? '' });
  return (
    <Titled title={isNew ? '添加教学反思' : '编辑教学反思'}>
      <Loaded hasAppSpinner load={load}>
        {(reflection) => <Editor {...reflection} />}
      </Loaded>
    </Titled>
  );
}
