/*
 * Loads the questions of a paper and lets the user edit one at a time below its heading. `change`
 * puts each new list in the state and passes it to `useSaving`, which sends it to the app together
 * with the list it was made from. What the app has stored comes back through `takeUp`, which shows
 * it or keeps the written list. The open question is remembered by its key, so one with an id
 * stays open when questions before it come or go.
 */
import { useState } from 'react';
import { flushSync } from 'react-dom';
import { isEqual } from '#/domain/json';
import type { PaperPlace } from '#/domain/pageCalls';
import type { Question } from '#/domain/questions';
import { translateRichText } from '#/domain/richText';
import { callApp, isComposing } from '../app';
import { Loaded } from '../Loaded';
import type { Route } from '../route';
import { Titled } from '../Titled';
import { isTyping } from '../text/RichText';
import { useSaving } from '../useSaving';
import { missingIn, nameOf, newKinds, newQuestion } from './kinds';
import { QuestionEditor } from './QuestionEditor';

type HeadingProps = { question: Question; place: number; isOpen: boolean; onPress: () => void };
/**
 * The title's words and the note on what is missing show only while the question is closed; when
 * open, the editor below has the title itself.
 */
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
/**
 * Without an id the index is the key, so it changes when a question before it is deleted: the
 * third of three goes from 2 to 1.
 */
const keyOf = ({ id }: Question, index: number): Key => id ?? index;

function Questions({ place, first }: { place: PaperPlace; first: Question[] }) {
  // `first` only fills the initial state; later lists come from `change` and `takeUp`.
  const [questions, setQuestions] = useState(first);
  const [openKey, setOpenKey] = useState<Key>();
  const save = useSaving(first, {
    save: (changed, before) =>
      callApp('saveQuestions', { ...place, questions: changed, before, isComposing: isComposing() }),
    // Returns the list the page goes on with: `stored` once it is shown, otherwise `written`.
    takeUp(stored, written) {
      const isOpen = (question: Question, index: number) => keyOf(question, index) === openKey;
      // `.editor` is the root element of QuestionEditor, so this holds while the focus is in a
      // text, the score or a button of the open question.
      const isWriting = Boolean(document.activeElement?.closest('.editor'));
      // A question that is being edited stays, even if a colleague has deleted it.
      const isDeleted = isWriting && written.some(isOpen) && !stored.some(isOpen);
      // A new text during a composition or just after a key press would disturb input that the
      // editor hasn't processed yet.
      if (isEqual(stored, written) || isTyping() || isDeleted) return written;
      // Synchronously: the next key press must already change the new questions.
      flushSync(() => setQuestions(stored));
      return stored;
    },
  });
  const change = (changed: Question[]) => {
    setQuestions(changed);
    void save(changed);
  };
  // The new question has an id from the start, so it can be opened by that key in the same step
  // that adds it.
  const add = (type: number) => {
    const added = newQuestion(type);
    change([...questions, added]);
    setOpenKey(added.id);
  };
  // Pressing the open heading closes it, and pressing another moves the editor there, as there is
  // only one `openKey`. `save` gets no list because nothing has changed.
  const toggle = (key: Key) => {
    setOpenKey(openKey === key ? undefined : key);
    void save();
  };
  return (
    <>
      {questions.map((question, index) => (
        <section key={keyOf(question, index)} className="card">
          <Heading
            question={question}
            place={index + 1}
            isOpen={openKey === keyOf(question, index)}
            onPress={() => toggle(keyOf(question, index))}
          />
          {openKey === keyOf(question, index) && (
            <QuestionEditor
              question={question}
              onChange={(changed) => change(questions.map((one, at) => (at === index ? changed : one)))}
              onDelete={() => {
                // Where keys are indexes, the next question would take over the key of the deleted
                // one and open in its place.
                setOpenKey(undefined);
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
      <Loaded load={() => callApp('questions', place)}>{(first) => <Questions place={place} first={first} />}</Loaded>
    </Titled>
  );
}
