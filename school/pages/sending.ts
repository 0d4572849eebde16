import { raw } from 'hono/html';
import { paths } from '../prefixes';
import { ANSWERS_CHANGED, ANSWERS_CLOSED } from '../services/answers';

/**
 * Sends a form, and then shows its part of the page anew. What was changed is stored on the device until it is sent. The
 * server stores drafts of answers, and hands them in when time is up.
 */
export const sending = raw(`<script>
  var isKeeping;
  var unstored = {}; // drafts for which the device's storage has no room
  // What was changed in a form. The changes of a device are numbered, so that the server knows which it already has.
  function draftOf(form) {
    var stored = unstored[form.dataset.draft] || localStorage.getItem(form.dataset.draft);
    return JSON.parse(stored) || { device: String(Math.random()), change: 0, sheet: {} };
  }
  function store(form, draft) {
    var name = form.dataset.draft;
    unstored[name] = JSON.stringify(draft);
    try {
      localStorage.setItem(name, unstored[name]);
      delete unstored[name];
    } catch (error) {}
  }
  function drop(form) {
    delete unstored[form.dataset.draft];
    localStorage.removeItem(form.dataset.draft);
  }
  // Identifies a post. A retry after a lost response has the same key, so that the server recognizes it.
  function keyOf(draft) { return draft.device + '-' + draft.change; }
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
    new FormData(form).forEach(function (value, name) { (sheet[name] = sheet[name] || []).push(value); });
    if (button.name) sheet[button.name] = [button.value];
    return sheet;
  }
  function fill(form, valuesOf) {
    form.querySelectorAll('input, textarea').forEach(function (field) {
      var values = valuesOf(field.name);
      if (!values) return;
      if (field.type === 'checkbox' || field.type === 'radio') field.checked = values.includes(field.value);
      else if (values.length) field.value = values[0];
    });
  }
  // Removes a draft that has arrived: the page may have closed, or lost the response, before it heard of that.
  function dropArrived(form) {
    var draft = draftOf(form);
    var hasArrived = draft.change <= (JSON.parse(form.dataset.about).arrived || {})[draft.device];
    if (!hasArrived && !document.getElementById(keyOf(draft))) return;
    drop(form);
    form.reset();
  }
  function showDrafts() {
    document.querySelectorAll('form[data-draft]').forEach(function (form) {
      dropArrived(form);
      var draft = draftOf(form);
      if (!Object.keys(draft.sheet).length) return;
      fill(form, function (name) { return draft.sheet[name]; });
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
  // Shows what others have done since, and the same person on another device. The page doesn't reload: somebody may be
  // writing or marking.
  function follow() {
    // Questions that nobody sees would start their time limit.
    if (document.hidden) return;
    var sheet = document.querySelector('[data-keep]');
    var draft = sheet && draftOf(sheet);
    return latestPage()
      .then(function (news) {
        showTimes(news);
        // Whoever may write again has nothing on the page that a reload could lose.
        if (document.getElementById('silent') && news.querySelector('#posting form')) return location.reload();
        if (sheet) showSheet(sheet, draft, news);
        else showEntries(news);
      })
      .catch(function () {});
  }
  setInterval(follow, 5000);
  addEventListener('visibilitychange', follow);
  // Tells whether questions or choices were added or deleted.
  function fieldsOf(form) {
    return Array.from(form.querySelectorAll('input, textarea'), function (field) {
      return field.name + field.getAttribute('value');
    }).join();
  }
  function showSheet(sheet, draft, news) {
    var latest = news.getElementById('sheet');
    if (!sheet.querySelector('button')) {
      // For those who have waited for the start, and needn't answer.
      if (!latest && !sheet.elements.length) return location.reload();
      if (!latest || latest.isEqualNode(sheet)) return;
      sheet.replaceWith(latest);
      return showDrafts();
    }
    if (!latest || !latest.querySelector('button')) return conclude(sheet, '现在不能作答');
    var about = JSON.parse(latest.dataset.about);
    var seen = JSON.parse(sheet.dataset.about).seen;
    showLive(news);
    if (about.seen !== seen) showLive(news, '[data-last]');
    if (Object.keys(draft.sheet).length || draftOf(sheet).change !== draft.change) return;
    if (fieldsOf(latest) !== fieldsOf(sheet) && !document.querySelector('textarea:focus')) return sheet.replaceWith(latest);
    var answers = new FormData(latest);
    fill(sheet, function (name) { return answers.getAll(name); });
    // Whoever goes on with other words is asked before these replace what was handed in.
    if (latest.querySelector('[data-last] .words')) about.seen = seen;
    sheet.dataset.about = JSON.stringify(about);
  }
  // Papers that are open stay, and so do fields with a draft: somebody may be marking them.
  function showEntries(news) {
    document.querySelectorAll('#papers > :not([open])').forEach(function (paper) {
      if (!news.getElementById(paper.id)) paper.remove();
    });
    news.querySelectorAll('[data-list] > *').forEach(function (entry) {
      var shown = document.getElementById(entry.id);
      if (!shown) return document.getElementById(entry.parentNode.id).append(entry);
      var score = shown.querySelector('#papers summary');
      if (!score) return;
      score.textContent = entry.querySelector('summary').textContent;
      var form = shown.querySelector('form');
      var latest = entry.querySelector('form');
      form.dataset.about = latest.dataset.about;
      dropArrived(form);
      var marks = new FormData(latest);
      fill(form, function (name) { return !draftOf(form).sheet[name] && marks.getAll(name); });
    });
    showLive(news);
  }
  // Updates what stands beside the fields.
  function showLive(news, parts) {
    document.querySelectorAll(parts || '[data-live]').forEach(function (part) {
      var latest = news.getElementById(part.id);
      if (latest && !latest.isEqualNode(part)) part.replaceWith(latest.cloneNode(true));
    });
  }
  // The fields of a form that is over can't be selected everywhere, but plain text can.
  function leaveWords(form) {
    form.querySelector('[role=status]').textContent = '任务不存在，您可以复制写好的内容';
    form.querySelectorAll('textarea').forEach(function (field) {
      field.replaceWith(Object.assign(document.createElement('p'), { className: 'words', textContent: field.value }));
    });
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
    return latestPage()
      .then(function (news) {
        var latest = news.getElementById(part.id);
        if (form.dataset.keep && !latest) return leaveWords(form);
        showTimes(news);
        part.replaceWith(latest ? latest.cloneNode(true) : '');
        showEntries(news);
        showDrafts();
      })
      .catch(function () {}); // The status text is still correct.
  }
  addEventListener('input', function (event) {
    window.isUnsent = true;
    var form = event.target.form;
    var draft = draftOf(form);
    draft.change++;
    draft.sheet[event.target.name] = new FormData(form).getAll(event.target.name);
    store(form, draft);
    keep(form);
  });
  // Older browsers don't tell which button submits a form. The enter key clicks the first one.
  var pressed;
  addEventListener('click', function (event) { pressed = event.target.closest('button'); }, true);
  addEventListener('submit', function (event) {
    event.preventDefault();
    var question = pressed.dataset.question;
    if (question && !confirm(question)) return;
    var form = event.target;
    var fields = form.querySelector('fieldset');
    var said = form.querySelector('[role=status]');
    var draft = draftOf(form);
    draft.changed = Object.keys(draft.sheet);
    if (!form.dataset.keep) draft.sheet = sheetOf(form, pressed);
    fields.disabled = true;
    said.textContent = '正在提交…';
    var sent = Object.assign({ key: keyOf(draft) }, draft, JSON.parse(form.dataset.about));
    ask('${paths.baseApi_inner}' + form.dataset.path, sent, true)
      .catch(function () { return { message: '网络不畅，请重新提交' }; })
      .then(function (answer) {
        if (answer.success) {
          drop(form);
          return conclude(form, '已提交');
        }
        if (form.dataset.keep && answer.code === ${ANSWERS_CLOSED}) return conclude(form, answer.message);
        if (answer.code === ${ANSWERS_CHANGED} && form.dataset.keep) {
          alert(answer.message);
          return location.reload();
        }
        said.textContent = answer.message;
        fields.disabled = false;
      });
  });
</script>`);
