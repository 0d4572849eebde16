import { useEffect, useRef, useState } from 'react';
import { isEqual } from '#/domain/json';
import type { AnswerItem, Question } from '#/domain/questions';
import { RichText } from '../text/RichText';
import { hasChoices, itemsOf, takesMoreChoices } from './kinds';

const letterOf = (index: number) => String.fromCharCode(65 + index);

type Row = { key: number; item: AnswerItem };
const newKey = (rows: Row[]) => Math.max(-1, ...rows.map(({ key }) => key)) + 1;
/** Items have no ids, but each needs its editor for as long as it lives: it has the same words, or stands in the same place. */
function rowsOf(items: AnswerItem[], before: Row[]) {
  const rows: Row[] = [];
  for (const [index, item] of items.entries()) {
    const isFree = (row?: Row) => row && !rows.some(({ key }) => key === row.key);
    const still = before.find((row) => isFree(row) && isEqual(row.item, item));
    const old = still ?? (items.length === before.length && isFree(before[index]) ? before[index] : undefined);
    rows.push({ key: old?.key ?? newKey(before.concat(rows)), item });
  }
  return rows;
}

type ItemsProps = { question: Question; onChange: (items: AnswerItem[]) => void };

function Items({ question, onChange }: ItemsProps) {
  const [kept, setRows] = useState<Row[]>([]);
  const items = itemsOf(question);
  const isKept = isEqual(
    items,
    kept.map(({ item }) => item),
  );
  const rows = isKept ? kept : rowsOf(items, kept);
  if (!isKept) setRows(rows);
  const change = (changed: typeof rows) => {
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
              onClick={() => change(rows.filter((row) => row.key !== key))}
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

/** The words and the score of a question; whatever else belongs to it stays as it is. */
export function QuestionEditor({ question, onChange, onDelete }: QuestionEditorProps) {
  const [isSure, setSure] = useState(false);
  const score = useRef<HTMLInputElement>(null);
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
              if (target.value && target.validity.valid) onChange({ ...question, score: target.valueAsNumber });
            }}
          />
        </label>
        <button type="button" className="danger" onClick={() => (isSure ? onDelete() : setSure(true))}>
          {isSure ? '确认删除' : '删除'}
        </button>
      </div>
    </div>
  );
}
