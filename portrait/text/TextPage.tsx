/*
 * Shows a text as an editor, as plain rich text, or as a notice if it holds nothing of value.
 * Edits pass from RichText to useSaving, which is given the save function, and stored text gets
 * back into the editor through a ref.
 */
import { useRef } from 'react';
import { hasValuableContent } from '#/domain/richText';
import { Loaded } from '../Loaded';
import { useSaving } from '../useSaving';
import { RichText, type RichTextHandle } from './RichText';

type Save = (content: string, before: string) => Promise<string | undefined>;
type EditorProps = { label: string; content: string; save: Save };

function Editor({ label, content, save }: EditorProps) {
  const editor = useRef<RichTextHandle>(null);
  // The handle is null while no RichText is mounted; the stored text is then returned as it is.
  const update = useSaving(content, { save, takeUp: (stored) => editor.current?.takeUp(stored) ?? stored });
  return (
    <RichText
      ref={editor}
      text={content}
      label={label}
      hasTools
      onChange={(text) => void update(text)}
      onPause={() => void update()}
    />
  );
}

type TextPageProps = {
  label: string;
  /** "edit" makes the text editable */
  mode: string | null;
  load: () => Promise<{ content: string } | undefined>;
  save: Save;
};

/** A page with a single text, which can be edited once it has loaded. */
export const TextPage = ({ label, mode, load, save }: TextPageProps) => (
  <main className="sheet">
    <Loaded hasAppSpinner load={load}>
      {({ content }) => {
        // Comes before the check for content, so that an empty text can still be edited.
        if (mode === 'edit') return <Editor label={label} content={content} save={save} />;
        return hasValuableContent(content) ? (
          <RichText text={content} label={label} />
        ) : (
          <p className="notice">暂无内容</p>
        );
      }}
    </Loaded>
  </main>
);
