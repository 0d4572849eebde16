import { raw } from 'hono/html';
import { paths } from '../prefixes';

/**
 * Sends a form, and then shows its part of the page anew. A form that got no answer is sent again as it was, so that the
 * school knows it; what is written after that makes it another one. What is written is kept as a draft until it is handed in;
 * the school keeps answers, too, and hands them in once the time is over.
 */
export const sending = raw(`<script>
  var key, unkept, isKeeping;
  // One at a time, or an older draft could come last.
  function keep() {
    if (isKeeping || !unkept) return;
    isKeeping = true;
    unkept()
      .catch(function () {})
      .then(function () { setTimeout(function () { isKeeping = false; keep(); }, 1000); });
    unkept = undefined;
  }
  function sheetOf(form, button) {
    var sheet = {};
    new FormData(form, button).forEach(function (value, name) { (sheet[name] = sheet[name] || []).push(value); });
    return sheet;
  }
  function showDrafts() {
    document.querySelectorAll('form[data-draft]').forEach(function (form) {
      var draft = JSON.parse(localStorage.getItem(form.dataset.draft));
      if (!draft) return;
      form.querySelectorAll('input, textarea').forEach(function (field) {
        var values = draft[field.name] || [''];
        if (field.type === 'checkbox' || field.type === 'radio') field.checked = values.includes(field.value);
        else field.value = values[0];
      });
      var folded = form.closest('details');
      if (folded) folded.open = true;
    });
  }
  showDrafts();
  addEventListener('input', function (event) {
    key = undefined;
    window.isUnsent = true;
    var form = event.target.form;
    var sheet = sheetOf(form);
    if (form.dataset.draft) localStorage.setItem(form.dataset.draft, JSON.stringify(sheet));
    if (!form.dataset.keep) return;
    var draft = Object.assign({ sheet: sheet }, JSON.parse(form.dataset.about));
    unkept = ask.bind(undefined, '${paths.baseApi_inner}' + form.dataset.keep, draft);
    keep();
  });
  addEventListener('submit', function (event) {
    event.preventDefault();
    var form = event.target;
    var part = form.closest('[id]');
    var fields = form.querySelector('fieldset');
    var said = form.querySelector('[role=status]');
    var sheet = sheetOf(form, event.submitter);
    key = key || String(Math.random());
    fields.disabled = true;
    said.textContent = '正在提交…';
    ask('${paths.baseApi_inner}' + form.dataset.path, Object.assign({ sheet: sheet, key: key }, JSON.parse(form.dataset.about)))
      .catch(function () { return { message: '网络不畅，请重新提交' }; })
      .then(function (answer) {
        said.textContent = answer.success ? '已提交' : answer.message;
        fields.disabled = answer.success;
        if (!answer.success) return;
        window.isUnsent = false;
        localStorage.removeItem(form.dataset.draft);
        if (window.Toolkits) {
          Toolkits.onRefreshTask();
          Toolkits.onRefreshResource();
        }
        return fetch(addressNow())
          .then(function (page) { return page.ok ? page.text() : Promise.reject(); })
          .then(function (text) {
            var news = new DOMParser().parseFromString(text, 'text/html');
            part.replaceWith(news.getElementById(part.id) || '');
            // Work that was sent back is missing again. What others have is being marked, perhaps.
            document.querySelectorAll('[data-sum]').forEach(function (sum) { sum.replaceWith(news.getElementById(sum.id)); });
            showTimes();
            showDrafts();
          })
          .catch(function () {}); // It is handed in all the same.
      });
  });
</script>`);
