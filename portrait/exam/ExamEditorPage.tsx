import { useState } from 'react';
import { flushSync } from 'react-dom';
import { isEqual } from '#/domain/json';
import type { PaperPlace } from '#/domain/pageCalls';
import type { Question } from '#/domain/questions';
import { translateRichText } from '#/domain/richText';
import { ask } from '../app';
import { Loaded } from '../Loaded';
import type { Route } from '../route';
import { Titled } from '../Titled';
import { isTyping } from '../text/RichText';
import { useSaving } from '../useSaving';
import { missingIn, nameOf, newKinds, newQuestion } from './kinds';
import { QuestionEditor } from './QuestionEditor';

type HeadingProps = { question: Question; place: number; isOpen: boolean; onPress: () => void };
const Heading = ({ question, place, isOpen, onPress }: HeadingProps) => (
  <button type="button" className="heading" aria-expanded={isOpen} onClick={onPress}>
    <span>
      {place}. {nameOf(question)}
      <small>{question.score ?? 0}分</small>
    </span>
    {!isOpen && <span className="words">{translateRichText(question.title)}</span>}
    {!isOpen && <em>{missingIn(question)}</em>}
  </button>
);

type Key = string | number;
const keyOf = ({ id }: Question, index: number): Key => id ?? index;

function Questions({ place, first }: { place: PaperPlace; first: Question[] }) {
  const [questions, setQuestions] = useState(first);
  const [open, setOpen] = useState<Key>();
  const store = useSaving(first, {
    save: (changed, before) => ask('saveQuestions', { ...place, questions: changed, before }),
    takeUp(stored, written) {
      const isOpen = (question: Question, index: number) => keyOf(question, index) === open;
      const isWriting = Boolean(document.activeElement?.closest('.editor'));
      // A question in which somebody writes stays, though a colleague has taken it out.
      const isGone = isWriting && written.some(isOpen) && !stored.some(isOpen);
      if (isEqual(stored, written) || isTyping() || isGone) return written;
      // The next letter belongs to what shows by then.
      flushSync(() => setQuestions(stored));
      return stored;
    },
  });
  const change = (changed: Question[]) => {
    setQuestions(changed);
    void store(changed);
  };
  const add = (type: number) => {
    const added = newQuestion(type);
    change([...questions, added]);
    setOpen(added.id);
  };
  const press = (key: Key) => {
    setOpen(open === key ? undefined : key);
    void store();
  };
  return (
    <>
      {questions.map((question, index) => (
        <section key={keyOf(question, index)} className="card">
          <Heading
            question={question}
            place={index + 1}
            isOpen={open === keyOf(question, index)}
            onPress={() => press(keyOf(question, index))}
          />
          {open === keyOf(question, index) && (
            <QuestionEditor
              question={question}
              onChange={(changed) => change(questions.map((one, at) => (at === index ? changed : one)))}
              onDelete={() => {
                setOpen(undefined);
                change(questions.filter((_, at) => at !== index));
              }}
            />
          )}
        </section>
      ))}
      <section className="card new">
        <h2>添加题目</h2>
        {newKinds.map((type) => (
          <button key={type} type="button" onClick={() => add(type)}>
            {nameOf({ type })}
          </button>
        ))}
      </section>
    </>
  );
}

/** The questions of a question set: `#/examEditor/<course>/<paper>`. */
export function ExamEditorPage({ path: [group_id = '', paper_id = ''] }: Route) {
  const place = { group_id, paper_id };
  return (
    <Titled title="问答编辑">
      <Loaded load={() => ask('questions', place)}>{(first) => <Questions place={place} first={first} />}</Loaded>
    </Titled>
  );
}
