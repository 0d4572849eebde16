/*
 * Edits one question that its parent owns: each change calls `onChange` with a new question made
 * from the current one, and the result comes back as a prop. Only Items keeps a list of its own,
 * which pairs the answer items with keys and is matched anew when the question brings different
 * items. The score field holds its own text, and an effect brings in scores from outside. The
 * delete buttons share one record of the last tap, so a double tap counts once even across two of
 * them.
 */
import { useEffect, useRef, useState } from 'react';
import { isEqual } from '#/domain/json';
import type { AnswerItem, Question } from '#/domain/questions';
import { RichText } from '../text/RichText';
import { hasChoices, itemsOf, takesMoreChoices } from './kinds';

const DOUBLE_TAP_MS = 300;
/**
 * Shared by the buttons, since the second tap can hit another button than the first.
 */
let lastTap = 0;
/** For buttons that delete: the second tap of a double tap would hit what has moved to the same place. */
const onSingleTap =
  (act: () => void) =>
  ({ timeStamp }: { timeStamp: number }) => {
    // An ignored tap also counts as the last one: of taps at 1000, 1200 and 1400 ms only the first
    // acts, and the next one acts from 1700 ms on.
    const isSecond = timeStamp - lastTap < DOUBLE_TAP_MS;
    lastTap = timeStamp;
    if (!isSecond) act();
  };

/**
 * 0 gives A, 3 gives D.
 */
const letterOf = (index: number) => String.fromCharCode(65 + index);

type Row = { key: number; item: AnswerItem };
/**
 * One above the largest key in use. The -1 makes the first key of an empty list 0, where
 * `Math.max()` alone would give -Infinity.
 */
const newKey = (rows: Row[]) => Math.max(-1, ...rows.map(({ key }) => key)) + 1;
/**
 * Items have no ids, but their editors need stable keys: an item keeps the key of one with the same text or the same
 * index.
 */
function rowsOf(items: AnswerItem[], before: Row[]) {
  const rows: Row[] = [];
  for (const [index, item] of items.entries()) {
    // A row whose key has been given out is no longer free, so two equal items don't end up with
    // the same key.
    const isFree = (row?: Row) => row && !rows.some(({ key }) => key === row.key);
    const same = before.find((row) => isFree(row) && isEqual(row.item, item));
    // The index counts only while the number of items is the same, as after an edit. With A and B
    // under keys 0 and 1, the items A and C give C key 1, while B alone is found by its content
    // and keeps key 1.
    const old = same ?? (items.length === before.length && isFree(before[index]) ? before[index] : undefined);
    // A new key must differ from the old keys as well as from those given out so far, or a new
    // item would inherit the editor of a removed one.
    rows.push({ key: old?.key ?? newKey(before.concat(rows)), item });
  }
  return rows;
}

type ItemsProps = { question: Question; onChange: (items: AnswerItem[]) => void };

function Items({ question, onChange }: ItemsProps) {
  const [knownRows, setRows] = useState<Row[]>([]);
  const items = itemsOf(question);
  const isUnchanged = isEqual(
    items,
    knownRows.map(({ item }) => item),
  );
  const rows = isUnchanged ? knownRows : rowsOf(items, knownRows);
  // Setting state while rendering makes React render this component again at once. The rows then
  // hold the same items, so `isUnchanged` is true and it stops there.
  if (!isUnchanged) setRows(rows);
  const change = (changed: typeof rows) => {
    // Keeps the rows in step with what is reported: when the question returns with these items,
    // they count as unchanged and each editor keeps its key, even if several items are equal.
    setRows(changed);
    onChange(changed.map(({ item }) => item));
  };
  const add = () => change([...rows, { key: newKey(rows), item: { value: '' } }]);
  return (
    <>
      {rows.map(({ key, item }, index) => (
        <div key={key} className="item">
          <b>{letterOf(index)}</b>
          <RichText
            text={item.value ?? ''}
            label={`选项${letterOf(index)}`}
            onChange={(value) => change(rows.map((row) => (row.key === key ? { key, item: { ...item, value } } : row)))}
          />
          {takesMoreChoices(question) && (
            <button
              type="button"
              aria-label={`删除选项${letterOf(index)}`}
              onClick={onSingleTap(() => change(rows.filter((row) => row.key !== key)))}
            >
              ✕
            </button>
          )}
        </div>
      ))}
      {takesMoreChoices(question) && (
        <button type="button" className="link" onClick={add}>
          添加选项
        </button>
      )}
    </>
  );
}

type QuestionEditorProps = { question: Question; onChange: (question: Question) => void; onDelete: () => void };

/** Edits the texts and the score of a question; its other fields stay unchanged. */
export function QuestionEditor({ question, onChange, onDelete }: QuestionEditorProps) {
  // The first press only changes the label. The press that confirms has to come at least 300 ms
  // after the last tap, or `onSingleTap` drops it.
  const [isConfirming, setConfirming] = useState(false);
  const score = useRef<HTMLInputElement>(null);
  // `defaultValue` counts only when the field is created, so later scores are written here. A
  // field with the focus is left alone, because this would replace what the user is typing.
  useEffect(() => {
    const field = score.current;
    if (field && field !== document.activeElement) field.value = String(question.score ?? '');
  }, [question.score]);
  return (
    <div className="editor">
      <RichText text={question.title ?? ''} label="题干" onChange={(title) => onChange({ ...question, title })} />
      {hasChoices(question) && (
        <Items question={question} onChange={(answer_items) => onChange({ ...question, answer_items })} />
      )}
      <div className="foot">
        <label>
          分值
          <input
            ref={score}
            type="number"
            inputMode="decimal"
            min={0}
            step="any"
            defaultValue={question.score}
            onChange={({ target }) => {
              // Empty or invalid input, such as -1, isn't reported, and the question keeps its
              // last valid score. For an empty field `valueAsNumber` would be NaN.
              if (target.value && target.validity.valid) onChange({ ...question, score: target.valueAsNumber });
            }}
          />
        </label>
        <button
          type="button"
          className="danger"
          onClick={onSingleTap(isConfirming ? onDelete : () => setConfirming(true))}
        >
          {isConfirming ? '确认删除' : '删除'}
        </button>
      </div>
    </div>
  );
}
