import { raw } from 'hono/html';
import { paths } from '../prefixes';
import { ANSWERS_CLOSED } from '../services/answers';

/**
 * Sends a form, and then reloads the page, or only the form's part of it if others may be in use. A retry after a lost
 * response has the same key, so that the server recognizes it; further input gets a new one. What was changed is stored
 * on the device until it is sent. The server stores drafts of answers, and hands them in when time is up.
 */
export const sending = raw(`<script>
  var key, isKeeping, ending;
  // What was changed in a form. The changes of a device are numbered, so that the server knows which it already has.
  function draftOf(form) {
    return JSON.parse(localStorage.getItem(form.dataset.draft)) || { device: String(Math.random()), change: 0, sheet: {} };
  }
  function store(form, draft) { localStorage.setItem(form.dataset.draft, JSON.stringify(draft)); }
  // Sends what has changed in an answer sheet, and retries until it has arrived.
  function keep(form, isLast) {
    var draft = draftOf(form);
    if (!form.dataset.keep || (isKeeping && !isLast) || !Object.keys(draft.sheet).length) return;
    isKeeping = true;
    ask('${paths.baseApi_inner}' + form.dataset.keep, Object.assign({}, draft, JSON.parse(form.dataset.about)), isLast)
      .then(function (answer) {
        var hasArrived = answer.success || answer.code === ${ANSWERS_CLOSED};
        if (hasArrived && draftOf(form).change === draft.change) store(form, Object.assign(draft, { sheet: {} }));
        if (!answer.success) return conclude(form, answer.message);
      })
      .catch(function () {})
      .then(function () { setTimeout(function () { isKeeping = false; keep(form); }, 1000); });
  }
  // The timer above ends with the page, so the last changes are sent at once.
  addEventListener('pagehide', function () {
    document.querySelectorAll('[data-keep]').forEach(function (form) { keep(form, true); });
  });
  function sheetOf(form, button) {
    var sheet = {};
    new FormData(form, button).forEach(function (value, name) { (sheet[name] = sheet[name] || []).push(value); });
    return sheet;
  }
  function showDrafts() {
    document.querySelectorAll('form[data-draft]').forEach(function (form) {
      var draft = draftOf(form);
      // The page may have closed before it heard that they had arrived.
      var hasArrived = draft.change <= JSON.parse(form.dataset.arrived || '{}')[draft.device];
      if (hasArrived) return localStorage.removeItem(form.dataset.draft);
      if (!Object.keys(draft.sheet).length) return;
      form.querySelectorAll('input, textarea').forEach(function (field) {
        var values = draft.sheet[field.name];
        if (!values) return;
        if (field.type === 'checkbox' || field.type === 'radio') field.checked = values.includes(field.value);
        else field.value = values[0];
      });
      var folded = form.closest('details');
      if (folded) folded.open = true;
      keep(form);
    });
  }
  addEventListener('DOMContentLoaded', showDrafts);
  function latestPage() {
    return fetch(addressNow())
      .then(function (page) { return page.ok ? page.text() : Promise.reject(); })
      .then(function (text) { return new DOMParser().parseFromString(text, 'text/html'); });
  }
  function awaitEnd() {
    clearTimeout(ending);
    var end = document.querySelector('[data-left]');
    if (end) ending = setTimeout(checkEnd, end.dataset.left);
  }
  awaitEnd();
  // Teachers may have moved the end of an answer sheet. While it is open, its fields stay: somebody may be writing.
  function checkEnd() {
    var sheet = document.querySelector('[data-keep]');
    if (!sheet) return;
    latestPage()
      .then(function (news) {
        if (!news.querySelector('#sheet button')) return conclude(sheet, '现在不能作答');
        document.getElementById('end').replaceWith(news.getElementById('end'));
        showTimes();
        awaitEnd();
      })
      .catch(function () { ending = setTimeout(checkEnd, 5000); });
  }
  // Shows what has become of a form after it was handed in, or when no more answers are accepted.
  function conclude(form, why) {
    var part = form.closest('[id]');
    form.querySelector('[role=status]').textContent = why;
    form.querySelector('fieldset').disabled = true;
    window.isUnsent = false;
    if (window.Toolkits) {
      Toolkits.onRefreshTask();
      Toolkits.onRefreshResource();
    }
    if (form.dataset.keep) return location.reload();
    return latestPage()
      .then(function (news) {
        part.replaceWith(news.getElementById(part.id) || '');
        // Updates only the totals: other forms may be in use.
        document.querySelectorAll('[data-sum]').forEach(function (sum) { sum.replaceWith(news.getElementById(sum.id)); });
        showTimes();
        showDrafts();
      })
      .catch(function () {}); // The status text is still correct.
  }
  addEventListener('input', function (event) {
    key = undefined;
    window.isUnsent = true;
    var form = event.target.form;
    var draft = draftOf(form);
    draft.change++;
    draft.sheet[event.target.name] = new FormData(form).getAll(event.target.name);
    store(form, draft);
    keep(form);
  });
  addEventListener('submit', function (event) {
    event.preventDefault();
    var question = event.submitter.dataset.question;
    if (question && !confirm(question)) return;
    var form = event.target;
    var fields = form.querySelector('fieldset');
    var said = form.querySelector('[role=status]');
    var draft = draftOf(form);
    if (!form.dataset.keep) draft.sheet = sheetOf(form, event.submitter);
    key = key || String(Math.random());
    fields.disabled = true;
    said.textContent = '正在提交…';
    ask('${paths.baseApi_inner}' + form.dataset.path, Object.assign({ key: key }, draft, JSON.parse(form.dataset.about)))
      .catch(function () { return { message: '网络不畅，请重新提交' }; })
      .then(function (answer) {
        if (answer.success) {
          localStorage.removeItem(form.dataset.draft);
          return conclude(form, '已提交');
        }
        if (form.dataset.keep && answer.code === ${ANSWERS_CLOSED}) return conclude(form, answer.message);
        said.textContent = answer.message;
        fields.disabled = false;
      });
  });
</script>`);
