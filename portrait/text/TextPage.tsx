import { useRef, useState } from 'react';
import { hasValuableContent } from '#/domain/richText';
import { Loaded } from '../Loaded';
import { useSaving } from '../useSaving';
import { RichText } from './RichText';

type Load = () => Promise<{ content: string } | undefined>;
type Save = (content: string) => Promise<boolean>;

type EditorProps = { label: string; content: string; save: Save; loadAgain?: Load };

function Editor({ label, content, save, loadAgain }: EditorProps) {
  const [shown, setShown] = useState({ content, version: 0 });
  const written = useRef(content);
  const stored = useRef(content);
  const { store, warning } = useSaving(async (text: string) => {
    const isStored = await save(text);
    if (isStored) stored.current = text;
    return isStored;
  });
  /** Whoever begins to write does so on what others have written since, or that would be lost. */
  const renew = async () => {
    const before = written.current;
    const found = await loadAgain?.();
    const isUntouched = written.current === before && stored.current === before;
    if (!found || !isUntouched || found.content === before) return;
    written.current = stored.current = found.content;
    setShown(({ version }) => ({ ...found, version: version + 1 }));
  };
  const change = (text: string) => {
    written.current = text;
    void store(text);
  };
  return (
    <>
      {warning}
      <RichText
        key={shown.version}
        text={shown.content}
        label={label}
        hasTools
        onChange={change}
        onFocus={() => void renew()}
      />
    </>
  );
}

type TextPageProps = {
  label: string;
  /** "edit" lets the user write */
  mode: string | null;
  load: Load;
  save: Save;
  /** for texts that several people write: `save` stores each change at once */
  isShared?: boolean;
};

/** A whole page for one text. Until that has come, nobody can write on it. */
export const TextPage = ({ label, mode, load, save, isShared }: TextPageProps) => (
  <main className="sheet">
    <Loaded isTold load={load}>
      {({ content }) => {
        if (mode === 'edit')
          return <Editor label={label} content={content} save={save} loadAgain={isShared ? load : undefined} />;
        return hasValuableContent(content) ? (
          <RichText text={content} label={label} />
        ) : (
          <p className="notice">暂无内容</p>
        );
      }}
    </Loaded>
  </main>
);
