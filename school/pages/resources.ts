/*
 * Registers the routes under which the app opens resources. A request under the mobile prefix
 * first passes a check of its token; then the table `all` tells how to find the resource and which
 * function renders it, and `show` wraps the result in a page with its scripts. The wrong answers
 * and the document preview have routes of their own, since they look up no resource by `:node`.
 * The scripts are strings that run in the browser, so values from the server enter them only while
 * the strings are built.
 */
import type { Context, Hono } from 'hono';
import { html } from 'hono/html';
import type { Controlled } from '../control';
import { paths } from '../prefixes';
import { bearer } from '../school';
import { DELETED } from '../trees';
import { asking } from './asking';
import { discussion } from './discussion';
import { back, type Content, given, listOf, page, type Text } from './page';
import { preview } from './preview';
import { answered, answering, sharedAnswer, wrongAnswers } from './questions';

/** Tells the app that the page has loaded, and lists what the page was given: its URL, its globals and its tokens. */
const script = `
  var given = document.getElementById('given');
  function tell(name, value) {
    var row = given.insertRow();
    row.insertCell().textContent = name;
    row.insertCell().textContent = value;
  }
  tell('地址', location.pathname);
  // Token values are never shown.
  location.search.slice(1).split(/&+/).filter(Boolean).forEach(function (field) {
    var name = field.split('=')[0];
    tell(name, /token/.test(name) ? '已收到' : decodeURIComponent(field.slice(name.length + 1)));
  });
  ['isStudent', 'isVisit', 'isSpecial', 'is_in_course', 'courseEnd', 'site_id'].forEach(function (name) {
    if (name in window) tell('window.' + name, JSON.stringify(window[name]));
  });
  ['access_token', 'refresh_token', 'access_group_token'].forEach(function (name) {
    if (localStorage.getItem(name)) tell('已保存 ' + name, '已收到');
  });
  function showTimes(page) {
    page.querySelectorAll('time').forEach(function (time) {
      time.textContent = new Date(time.dateTime).toLocaleString('zh-CN', { dateStyle: 'short', timeStyle: 'short' });
    });
  }
  showTimes(document);
  // A live class has a header of its own.
  var back = document.getElementById('back');
  if (back && window.is_in_course) back.remove();
  function greet() {
    ask('${paths.qmApi}user/currentUserInfo')
      .then(function (answer) { reader.textContent = answer.result.nickname + '正在查看'; })
      .catch(function () { reader.textContent = '登录已失效'; });
  }
  var reader = document.getElementById('reader');
  if (reader) greet();
  window.ReactNativeSendCustomMessage = function (text) {
    if (JSON.parse(text).type !== 'refresh') return;
    // A reload would interrupt somebody who is writing or marking.
    if (window.isUnsent || document.querySelector('textarea:focus, #papers > [open]')) follow();
    else location.reload();
  };
  bridged.then(function () { Toolkits.onLoaded(); });
`;

/** Replaces a page whose URL has an expired token: refreshes it and opens the page again. */
const openAnew = `
  renewed(new URLSearchParams(location.search).get('access_token')).then(function (isRenewed) {
    if (isRenewed) return location.replace(addressNow());
    document.querySelector('main').hidden = false;
    Toolkits.onLoaded();
  });
`;
/**
 * Starts hidden, so that nothing flashes up while the token is being renewed. `openAnew` reveals
 * it if the renewal fails.
 */
const expired = html`<main hidden>
  ${back}<button onclick="location.reload()">刷新</button>
  <p>网络不畅，请刷新重试</p>
</main>`;

/** The chapters of the course, with what one learns from their resources; a document has only its name. */
const mindMap: Content = ({ resources }, node) => {
  const known = resources.filter(({ group_id, del }) => group_id === node.group_id && del !== DELETED);
  // Finds direct children only; what lies in a folder within a chapter adds nothing to that
  // chapter.
  const inside = (folder: string) => known.filter(({ parent_id }) => parent_id === folder);
  // Chapters hang below a parent that has no entry of its own here, just a derived id: for group 7
  // it is `7-root`. Type 1 marks the folders among its children.
  const chapters = inside(`${node.group_id}-root`).filter(({ type }) => type === 1);
  if (!chapters.length) return listOf([node.name]);
  return listOf(
    chapters.map(({ id, name }) => {
      // The set merges points that several resources share: [a, b] and [b, c] give a, b, c, in the
      // order of first appearance.
      const points = new Set(inside(id).flatMap(({ knowledge }) => knowledge));
      // Compares with 0 explicitly, because a bare size of 0 would be printed as "0".
      return html`${name}${points.size > 0 && listOf([...points])}`;
    }),
  );
};

/**
 * The same fixed text for every document; neither the school nor the node is looked at.
 */
const design: Content = () =>
  listOf(['教学目标：理解概念，会做计算', '教学过程：引入、讲解、练习、小结', '课后作业：教材习题']);

/**
 * The prefix has to come without a leading slash and with a trailing one, as the paths below are
 * appended directly.
 */
const mobile = `/${paths.base_mobilepage}`;
const papers = `${mobile}paper_mobile/`;
const exam = `${papers}exam/`;

/** Each page: what it is called, by what its address knows the resource, and what it shows. */
const all: Record<string, [kind: string, known: 'id' | 'quote_id', content: Content]> = {
  [`${mobile}mindmap/:tree/preview/:node`]: ['思维导图', 'id', mindMap],
  [`${mobile}mindmap/share/preview/:node/:root/:user`]: ['思维导图', 'id', mindMap],
  [`${exam}info/student/course/null/:paper/:node/:group`]: ['作答', 'id', answering],
  [`${exam}info/student/class/:class/:paper/:node/:group`]: ['课堂作答', 'id', answering],
  [`${exam}info/teacher/:class/:paper/:node/:group`]: ['作业/测练', 'id', answered],
  [`${exam}share/:paper/:node/:group/:answer`]: ['示范答卷', 'id', sharedAnswer],
  [`${papers}discuss/:group/:node/:quote/:subgroup?`]: ['讨论', 'id', discussion],
  [`${papers}mooc/discuss/:group/:node/:quote`]: ['讨论', 'id', discussion],
  [`${papers}teach_design/:node`]: ['教学设计', 'quote_id', design],
};

/**
 * `asking` goes first because `script` uses functions such as `ask` that it doesn't define itself.
 */
const show = (title: string, content: Text) => page(title, html`${content}${given}`, asking + script);

/**
 * A page is opened by its address, so the account is found by the token in the query.
 */
const readerOf = ({ school }: Controlled, { req }: Context) => bearer(school, req.query('access_token'));

/** The school's pages for resources, as the app opens them. */
export function resourcePages(app: Hono, state: Controlled) {
  // Must be registered before the routes below, since Hono runs handlers in the order of
  // registration.
  app.use(`${mobile}*`, async (context, next) => {
    // A token that belongs to nobody counts as expired. A request without a token passes, so each
    // page must cope with a missing `me`.
    const isExpired = context.req.query('access_token') && !readerOf(state, context);
    return isExpired ? context.html(await page('', expired, asking + openAnew)) : next();
  });
  for (const [path, [kind, known, content]] of Object.entries(all)) {
    app.get(path, async (context) => {
      // Read for each request, so that a page shows the school that `state` holds at that moment.
      const { resources, documents } = state.school;
      const kept = [...resources.filter(({ del }) => del !== DELETED), ...documents];
      // The parameter `:node` is compared with `id` or `quote_id`, as the table says, so every
      // path in the table needs it. Resources come before documents and win if both match.
      const node = kept.find((other) => other[known] === context.req.param('node'));
      if (!node) return context.html(await show(kind, html`<p>资源不存在</p>`));
      const visit = context.req.query('access_group_token');
      const about = { me: readerOf(state, context), answer: context.req.param('answer'), visit };
      // The script asks for the current user only if the element `reader` exists, and writes the
      // name or the failed login into it.
      const body = html`${content(state.school, node, about)}<p id="reader"></p>`;
      return context.html(await show(`${kind}：${node.name}`, body));
    });
  }
  app.get(`${exam}wrong/:course`, async (context) => {
    const content = wrongAnswers(state.school, context.req.param('course'), readerOf(state, context));
    return context.html(await show('错题本', html`${content}<p id="reader"></p>`));
  });
  // The preview service is a third party: it gets only the URL of a file, and knows no user.
  app.get('/pages/office/', async (context) => {
    const { furl = '' } = context.req.query();
    // The file is recognized by the end of the URL, where its id stands encoded: the id `a b.docx`
    // matches a URL that ends with `a%20b.docx`.
    const file = state.school.files.find(({ id }) => furl.endsWith(encodeURIComponent(id)));
    if (!file) return context.html(await show('文档预览', html`<p>找不到文件</p>`));
    // Passes on the origin of this request, so the host isn't fixed in the code.
    const content = preview(state.school, new URL(context.req.url).origin, file.id);
    return context.html(await show(`文档预览：${file.filename}`, content));
  });
}
