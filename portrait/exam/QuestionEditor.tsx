import { useState } from 'react';
import type { AnswerItem, Question } from '#/domain/questions';
import { RichText } from '../text/RichText';
import { hasChoices, itemsOf, takesMoreChoices } from './kinds';

const letterOf = (index: number) => String.fromCharCode(65 + index);

type ItemsProps = { question: Question; onChange: (items: AnswerItem[]) => void };

function Items({ question, onChange }: ItemsProps) {
  // Items have no ids, but each needs its editor for as long as it lives.
  const [rows, setRows] = useState(() => itemsOf(question).map((item, key) => ({ key, item })));
  const change = (changed: typeof rows) => {
    setRows(changed);
    onChange(changed.map(({ item }) => item));
  };
  const add = () => change([...rows, { key: Math.max(-1, ...rows.map(({ key }) => key)) + 1, item: { value: '' } }]);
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
