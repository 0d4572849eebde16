/** @jest-environment jsdom */
import { act } from 'react';
import { createRoot } from 'react-dom/client';
import type { Question } from '#/domain/questions';
import { readRoute } from '../route';
import { ExamEditorPage } from './ExamEditorPage';

// React reads this flag: without it, `act` warns that the environment doesn't support it.
Object.assign(globalThis, { IS_REACT_ACT_ENVIRONMENT: true });
// Nothing has a size here.
Object.assign(Range.prototype, { getClientRects: () => [], getBoundingClientRect: () => new DOMRect() });

/** Opens the editor of a question. `latestSave` returns the function that answers the latest save with a text. */
async function open() {
  // Does nothing until the first save replaces it, so a test has to type before it takes
  // `latestSave()`.
  let answerLatest = (_title: string) => {};
  window.WebViewJavascriptBridge = {
    callHandler(_, data, answer) {
      // Answers with a JSON string, because `call` parses it. The id stays the same, so the open
      // question keeps its key and remains open.
      const send = (title: string) => answer?.(JSON.stringify([{ id: 'q', type: 6, title } satisfies Question]));
      const { name } = data as { name?: string };
      if (name === 'questions') send('极限');
      if (name === 'saveQuestions') answerLatest = send;
    },
    registerHandler: () => undefined,
  };
  const root = createRoot(document.body);
  await act(async () => root.render(<ExamEditorPage {...readRoute('#/examEditor/math/quiz')} />));
  // The text exists only in the open question, so its heading is pressed before `line` can find
  // anything.
  await act(async () => document.querySelector<HTMLElement>('.heading')?.click());
  const line = () => document.querySelector('[role=textbox] p') as Element;
  return {
    text: () => line().textContent,
    // Changes the DOM directly, without a `beforeinput` event, so the 40 ms in which `isTyping`
    // holds after input don't begin.
    type: (letter: string) => act(async () => (line().firstChild as Text).appendData(letter)),
    latestSave: () => answerLatest,
    close() {
      // `composing` belongs to the module and outlives the page: the case that starts a
      // composition would otherwise leave it on for later ones.
      dispatchEvent(new Event('compositionend'));
      return act(() => root.unmount());
    },
  };
}
type Editor = Awaited<ReturnType<typeof open>>;

test.each<[string, (editor: Editor) => unknown, string]>([
  ['shows', () => undefined, '极限a，他说'],
  ['does not replace letters typed since', ({ type }) => type('b'), '极限ab'],
  ['waits while a word is being composed', () => dispatchEvent(new Event('compositionstart')), '极限a'],
])('what a colleague has written, and comes with the answer to a save, %s', async (_, goOn, expected) => {
  const editor = await open();
  await editor.type('a');
  // Taken before `goOn`, which may start another save: this answer still belongs to the save of
  // the first letter.
  const answer = editor.latestSave();
  await goOn(editor);
  await act(async () => answer('极限a，他说'));
  expect(editor.text()).toBe(expected);
  await editor.close();
});
