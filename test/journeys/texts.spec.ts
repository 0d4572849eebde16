/*
 * These browser journeys open one stored note on the pages of signed-in teachers and students,
 * change it by typing, pasting or adding pictures, and check what arrives on the same page, on
 * another page or after a new start. The pages of a test share the school's records, so what one
 * person saves is what the others read. The caret is usually placed by clicking a line and
 * pressing End, which writeBehind does before it types. Several tests slow down, hold back or
 * break requests, to see that unsaved text survives. The last test goes through a question editor
 * instead.
 */
import type { Locator, Page, Route } from '@playwright/test';
import { enterCourse, expect, simulateBadNetwork, test, webPage } from './fixtures';
import { addPicture, compose, expectToast, press } from './steps';

const openNote = (page: Page) => page.goto('/from-web?web_path=/mycourse/math/resource/math-note');

test('a teacher writes a note and leaves in the middle of a word; a student reads it all', async ({ signedIn }) => {
  const teacher = await signedIn('13800000001');
  await openNote(teacher);
  await webPage(teacher).getByRole('textbox', { name: '笔记' }).getByText('例：').click();
  // The click lands somewhere inside the line, so End has to bring the caret behind its last
  // character before Enter starts a new line.
  await teacher.keyboard.press('End');
  await teacher.keyboard.press('Enter');
  // Phone keyboards paste like this.
  await teacher.keyboard.insertText('预习\n下次课讨论左');
  await teacher.keyboard.type('极限。');
  // compose returns a function that chooses a word. It is not called here, so the composition is
  // still open when the teacher leaves, and the bare letters zaijian must be saved.
  await compose(teacher, 'zaijian');
  // On phones, the app hears nothing more from a page that closes.
  await webPage(teacher)
    .locator('body')
    .evaluate(() => void Object.assign(window, { ReactNativeWebView: { postMessage: () => undefined } }));
  await teacher.getByRole('button', { name: '返回' }).click();

  const student = await signedIn('13800000011');
  await openNote(student);
  const note = webPage(student).getByRole('document', { name: '笔记' });
  await expect(note).toContainText('下次课讨论左极限。zaijian');
  // The exact match needs an element whose whole text is 极限, so the term must be an element of its
  // own within the line.
  await expect(note.getByText('极限', { exact: true })).toHaveCSS('font-weight', '600');
  await expect(webPage(student).getByRole('textbox')).toHaveCount(0);
});

const noteOn = (page: Page) => webPage(page).getByRole('textbox', { name: '笔记' });
/**
 * Types at the end of the line that contains the given text, which must match a single element.
 * With 100 ms between the keys, seven characters take about 0.7 seconds, which leaves time for
 * saves and for the text of others in between.
 */
async function writeBehind(page: Page, line: string, words: string) {
  await noteOn(page).getByText(line).click();
  await page.keyboard.press('End');
  await page.keyboard.type(words, { delay: 100 });
}

/** Pastes HTML, and a picture as an image program copies it. */
const paste = (text: Locator, html: string, picture = '') =>
  text.evaluate(
    (editor, copied) => {
      const clipboardData = new DataTransfer();
      if (copied.html) clipboardData.setData('text/html', copied.html);
      if (copied.picture) clipboardData.items.add(new File([copied.picture], 'image.png', { type: 'image/png' }));
      // A dispatched paste event inserts nothing by itself, so all that appears afterwards is the
      // work of the editor's own handler.
      editor.dispatchEvent(new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }));
    },
    { html, picture },
  );

test('text pasted from a web page keeps its lines and table cells', async ({ signedIn }) => {
  const page = await signedIn('13800000001');
  await openNote(page);
  await noteOn(page).getByText('例：').click();
  await page.keyboard.press('End');
  await page.keyboard.press('Enter');
  // A table row becomes one line with a tab between its cells. The br and the line break within
  // pre start new lines, while the line break in an ordinary paragraph becomes a space. The
  // annotation, the hidden b and the script must leave no text, so the last paragraph gives 令x
  // with a single x.
  const html = `<table><tr><th>姓名</th><th>分数</th></tr><tr><td><p>张三</p></td><td><p>90</p></td></tr></table>
    <dl><dt>极限</dt><dd>趋近</dd></dl><div>外<div>内</div></div>上<br>下<pre>甲\n  乙</pre><p>一\n句</p><p>令<math><mi>x</mi><annotation>x</annotation></math><b aria-hidden="true">x</b></p><script>x</script>`;
  await paste(noteOn(page), html);
  const lines = await noteOn(page).locator('p').allTextContents();
  const pasted = ['姓名\t分数', '张三\t90', '极限', '趋近', '外', '内', '上', '下', '甲', '  乙', '一 句', '令x'];
  // Compares twelve lines from the first table row on, wherever the note has it. If that row is
  // missing, indexOf gives -1, only the last line is left, and the comparison fails.
  expect(lines.slice(lines.indexOf('姓名\t分数')).slice(0, pasted.length)).toEqual(pasted);
});

test('a picture is pasted like one that was picked; where only its address was copied, the marked words stay', async ({
  signedIn,
}) => {
  const page = await signedIn('13800000001');
  await openNote(page);
  await writeBehind(page, '极限的定义', '甲');
  // Marks the 甲 just typed. A paste that replaced the marked text would remove it from the
  // heading, which the last check would notice.
  await page.keyboard.press('Shift+ArrowLeft');
  await expectToast(page, '有图片或公式无法粘贴', () => paste(noteOn(page), '<img src="file:///C:/board.png">'));
  await paste(noteOn(page), '', 'board');
  await expect(noteOn(page).locator('h2 + figure')).toBeAttached();
  await expect(noteOn(page).locator('h2')).toHaveText('极限的定义甲');
});

test('two teachers edit one note, one of them on a slow network; no text is lost, and the carets keep their places', async ({
  signedIn,
}) => {
  const [first, second] = await Promise.all([signedIn('13800000001'), signedIn('13800000002')]);
  for (const page of [first, second]) {
    await openNote(page);
    await expect(noteOn(page)).toContainText('例：');
  }
  // The network gets bad only after both pages show the note, so both teachers start from the same
  // text.
  await simulateBadNetwork(second, { 'resource/updateResource': 'answer' });
  await writeBehind(first, '极限的定义', '（甲）');
  await Promise.all([writeBehind(first, '极限的定义', '第一位老师的话'), writeBehind(second, '例：', '第二位老师')]);
  await first.getByRole('button', { name: '返回' }).click();
  // The text of the first teacher arrives while the second one is still typing.
  await expect(noteOn(second)).toContainText('（甲）第一位老师的话');
  // There is no click before this, so the words follow 第二位老师 only if the caret kept its place in
  // the line when the other text came in.
  await second.keyboard.type('接着写');
  await expect(noteOn(second)).toContainText('第二位老师接着写');
  await openNote(first);
  await expect(noteOn(first)).toContainText('第二位老师接着写');
  await expect(noteOn(first)).toContainText('极限的定义（甲）第一位老师的话');
});

test('two teachers type at the end of one line; both sentences stay whole, and no unfinished composition is sent', async ({
  signedIn,
}) => {
  const [first, second] = await Promise.all([signedIn('13800000001'), signedIn('13800000002')]);
  const sent: string[] = [];
  // Listens from before the note is opened. A request without a body has null as its data and is
  // kept as an empty text.
  second.on('request', (request) => sent.push(request.postData() ?? ''));
  for (const page of [first, second]) await openNote(page);
  const composeBehind = async () => {
    await writeBehind(second, '例：', '我也');
    const choose = await compose(second, 'xuexi');
    // The composition stays open while the text of the other teacher is saved.
    await expect(noteOn(first)).toContainText('我也');
    await choose('学习');
    await second.keyboard.type('极限。', { delay: 100 });
  };
  await Promise.all([writeBehind(first, '例：', '我们今天先看课本，再做练习。'), composeBehind()]);
  for (const page of [first, second]) {
    await expect(noteOn(page)).toContainText('我们今天先看课本，再做练习。');
    await expect(noteOn(page)).toContainText('我也学习极限。');
  }
  // The letters xue begin the composed xuexi and occur nowhere in the chosen words, so a body that
  // contains them was sent in the middle of the composition.
  expect(sent.filter((body) => body.includes('xue'))).toEqual([]);
});

test('a picture whose upload takes long does not tear the sentence that is being typed', async ({
  signedIn,
  school,
}) => {
  const page = await signedIn('13800000001');
  await openNote(page);
  await writeBehind(page, '极限的定义', '，');
  // Ordered before the picture is chosen, so that its upload is held back for a second. The 24
  // characters of the sentence take about 2.4 seconds, so the picture can arrive in the middle of
  // them.
  await school.delay('disk/files', 1000);
  await addPicture(page);
  const sentence = '下次课讨论左极限和右极限，请大家预习课本第三章。';
  await page.keyboard.type(sentence, { delay: 100 });
  await expect(noteOn(page).locator('h2 + figure')).toBeAttached();
  await expect(noteOn(page).getByText('极限的定义')).toHaveText(`极限的定义，${sentence}`);
});

test('a note asks before it is left or reloaded during the upload of a picture, and not after a failed one', async ({
  signedIn,
}) => {
  const page = await signedIn('13800000001');
  await openNote(page);
  // The handler only hands over the route and doesn't answer it, so the upload hangs until the
  // test aborts it. It must be in place before the picture is chosen.
  const uploading = new Promise<Route>((resolve) => void page.route('**/store/', resolve));
  await addPicture(page);
  const upload = await uploading;
  const question = page.getByText('图片还在上传，离开后会丢失。是否离开？');
  // Leaves through the app's back button, its reload button and the browser's history. The
  // question has to be gone after each refusal, or the next round would find the old one.
  for (const leave of [() => press(page, '返回'), () => press(page, '刷新'), () => page.goBack()]) {
    await leave();
    await expect(question).toBeVisible();
    await press(page, '继续填写');
    await expect(question).toHaveCount(0);
  }
  await upload.abort();
  await expect(page.getByText('上传图片失败')).toBeVisible();
  await press(page, '返回');
  await expect(page.locator('iframe')).toHaveCount(0);
});

test('in a long note, the line on the screen stays in place while others write, and no line hides below the toolbar', async ({
  signedIn,
  school,
}) => {
  const store = (lines: string[]) =>
    school.change('resources', 'math-note', { resource: { info: {}, content: lines.join('\n') } });
  const lines = Array.from({ length: 80 }, (_, index) => `第${index}行`);
  await store(lines);
  const page = await signedIn('13800000001');
  await openNote(page);
  const topOf = (line: string) =>
    noteOn(page)
      .getByText(line)
      .evaluate((element) => element.getBoundingClientRect().top);
  await writeBehind(page, '第40行', '甲');
  // Scrolls away from the caret, which stays in 第40行, so the line to be kept in place is not the
  // one being edited.
  await noteOn(page)
    .getByText('第60行')
    .evaluate((element) => element.scrollIntoView({ block: 'center' }));
  const top = await topOf('第60行');
  // Puts two lines above the line on the screen and one at the end, and includes the 甲 that the
  // teacher has typed. Without a correction of the scroll position, 第60行 would move down by two
  // lines.
  await store(['新的', '两行', ...lines.map((line) => (line === '第40行' ? '第40行甲' : line)), '末行']);
  await expect(noteOn(page)).toContainText('末行');
  expect(Math.abs((await topOf('第60行')) - top)).toBeLessThan(5);

  // Undo must take back the teacher's own 甲, not the lines that came from outside, and bring 第40行
  // into view below the toolbar.
  await webPage(page).getByRole('button', { name: '撤销' }).click();
  await expect(noteOn(page).getByText('第40行')).toHaveText('第40行');
  const toolbar = webPage(page).getByRole('toolbar');
  expect(await topOf('第40行')).toBeGreaterThan(await toolbar.evaluate((bar) => bar.getBoundingClientRect().bottom));
});

test('a correction shows for the other teacher, too; when the note is deleted, its text can be copied', async ({
  signedIn,
  school,
}) => {
  const [first, second] = await Promise.all([signedIn('13800000001'), signedIn('13800000002')]);
  for (const page of [first, second]) await openNote(page);
  await writeBehind(second, '例：', '好');
  await writeBehind(first, '极限的定义', '第三章的导树');
  // The wrong word has to reach the second teacher first, so that the correction must replace text
  // that is already shown there.
  await expect(noteOn(second)).toContainText('导树');
  await first.keyboard.press('Backspace');
  await first.keyboard.type('数，请预习', { delay: 100 });
  for (const page of [first, second]) {
    await expect(noteOn(page).getByText('极限的定义')).toHaveText('极限的定义第三章的导数，请预习');
    await expect(noteOn(page).getByText('例：')).toHaveText(/好$/);
  }
  await school.change('resources', 'math-note', { del: 2 });
  await first.keyboard.type('。');
  await expect(first.getByText('资源不存在。您可以复制写好的内容，保存到别处。')).toBeVisible();
  await press(first, '复制内容');
  await expect(first.getByText('已复制')).toBeVisible();
});

test('text written during a server outage is saved at the next start, even if the app was closed', async ({
  signedIn,
}) => {
  const teacher = await signedIn('13800000001');
  // The context outlives the page. It holds the stored data of the app, and the failing route is
  // set on it, so both also apply to the next page.
  const device = teacher.context();
  await openNote(teacher);
  await device.route('**/resource/updateResource', (route) => route.fulfill({ status: 502, body: '<html>' }));
  await writeBehind(teacher, '极限的定义', '（停电时写的）');
  await expect(teacher.getByRole('button', { name: '尚未保存，重试' })).toBeVisible();
  await teacher.goBack();
  await press(teacher, '继续填写');
  await press(teacher, '返回', '离开');
  await openNote(teacher);
  // No save has got through so far, so the reopened note can show these words only if the device
  // has kept them.
  await expect(noteOn(teacher)).toContainText('极限的定义（停电时写的）');
  await teacher.close();

  await device.unroute('**/resource/updateResource');
  const later = await device.newPage();
  // The wait begins before the page loads, or a quick save could be missed. Only the start page is
  // opened, so the text must be sent without opening the note.
  const stored = later.waitForResponse((answer) => answer.url().includes('resource/updateResource') && answer.ok());
  await later.goto('/');
  await stored;
  const student = await signedIn('13800000011');
  await openNote(student);
  await expect(webPage(student).getByRole('document', { name: '笔记' })).toContainText('极限的定义（停电时写的）');
});

type Bridge = { Toolkits: { onOpenWebview(...page: unknown[]): void } };

test('a changed and an added question are both saved', async ({ signedIn }) => {
  const page = await signedIn('13800000001');
  await enterCourse(page);
  const box = (name: string) => webPage(page).getByRole('textbox', { name });

  await page.getByRole('button', { name: '课堂测验 更多' }).click();
  await page.getByRole('button', { name: '问答编辑' }).click();
  await webPage(page).getByRole('button', { name: /^1\. / }).click();
  // The former second option moves up and is now called 选项A. Its text is 2, so the x typed behind
  // it gives 2x, and no 选项B is left.
  await webPage(page).getByRole('button', { name: '删除选项A' }).click();
  await box('选项A').click();
  await page.keyboard.press('End');
  await page.keyboard.type('x');
  await webPage(page).getByRole('button', { name: '主观题', exact: true }).click();
  await box('题干').click();
  await page.keyboard.type('什么是导数？');
  await webPage(page).getByRole('spinbutton', { name: '分值' }).fill('2.5');
  await webPage(page).getByRole('button', { name: '返回' }).click();

  // Opens the editor from another web page.
  await page.getByRole('button', { name: '知识结构', exact: true }).click();
  await expect(webPage(page).getByRole('heading', { name: '思维导图' })).toBeVisible();
  await webPage(page)
    .locator('body')
    .evaluate(() =>
      (window as never as Bridge).Toolkits.onOpenWebview('#/examEditor/math/quote-math-quiz', '', true, true, true),
    );
  // The editor has been opened anew, so it shows what was saved and not what was left in the old
  // form. The added question is the third, with its 2.5 points.
  await expect(webPage(page).getByRole('button', { name: /^3\. 主观题 2\.5分 什么是导数？/ })).toBeVisible();
  await webPage(page).getByRole('button', { name: /^1\. / }).click();
  await expect(box('选项A')).toHaveText('2x');
  await expect(box('选项B')).toHaveCount(0);
});
