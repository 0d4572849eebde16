import { useState } from 'react';
import type { PaperPlace } from '#/domain/pageCalls';
import type { Question } from '#/domain/questions';
import { translateRichText } from '#/domain/richText';
import { ask } from '../app';
import { Loaded } from '../Loaded';
import type { Route } from '../route';
import { Titled } from '../Titled';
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

function Questions({ place, first }: { place: PaperPlace; first: Question[] }) {
  const [questions, setQuestions] = useState(first);
  const [open, setOpen] = useState<number>();
  const { store, warning } = useSaving((changed: Question[]) => ask('saveQuestions', { ...place, questions: changed }));
  const change = (changed: Question[]) => {
    setQuestions(changed);
    void store(changed);
  };
  const add = (type: number) => {
    change([...questions, newQuestion(type)]);
    setOpen(questions.length);
  };
  return (
    <>
      {warning}
      {questions.map((question, index) => (
        <section key={question.id ?? index} className="card">
          <Heading
            question={question}
            place={index + 1}
            isOpen={open === index}
            onPress={() => setOpen(open === index ? undefined : index)}
          />
          {open === index && (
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
