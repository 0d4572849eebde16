/*
 * Draws the page of a discussion: its opening text, the posts with their answers, and the forms
 * for saying something. The services decide which posts this reader gets and whether they may
 * write; this code only lays out the result.
 */
import { html } from 'hono/html';
import { nameIn } from '../course';
import type { Account } from '../records/accounts';
import type { Post } from '../records/discussions';
import type { ResourceNode } from '../records/resources';
import type { School } from '../school';
import { postProblem, postsFor } from '../services/discussions';
import { back, type Content, timeOf } from './page';
import { sending } from './sending';

/**
 * An empty `to` means a new post: it becomes undefined, which JSON.stringify leaves out of
 * data-about. The draft's name combines reader, node and answered post, so no two forms on a page
 * share one.
 */
const posting = (me: Account, { id, open_anonymous_mode }: ResourceNode, label: string, to = '') =>
  html`<form data-path="discussion/post" data-about="${JSON.stringify({ node_id: id, to: to || undefined })}"
    data-draft="post ${me.authorId} ${id} ${to}">
    <fieldset>
      <textarea name="words" rows="3" required aria-label="${label}"></textarea>
      ${open_anonymous_mode && html`<label><input type="checkbox" name="anonymous" /> 匿名</label>`}
      <p role="status"></p>
      <button>${label}</button>
    </fieldset>
  </form>`;

/**
 * For an anonymous post the name isn't even looked up, so it can't end up in the page's source.
 */
const said = (school: School, group_id: string, { user_id, isAnonymous, created_at, words }: Post) =>
  html`<b>${isAnonymous ? '匿名' : nameIn(school, group_id, user_id)}</b> ${timeOf(created_at)}
    <p class="words">${words}</p>`;

/** What has been said, each post with its answers, and where the reader may say something. */
export const discussion: Content = (school, about, { me }) => {
  // The node passed in may lack a course resource's fields, such as group_id, so the full record
  // is looked up by id.
  const node = school.resources.find(({ id }) => id === about.id);
  const opening = html`${back}<p class="words">${about.description || '说说你的想法。'}</p>`;
  if (!node || !me) return opening;
  // Either the reason why this reader can't post, shown in place of the form, or something falsy
  // if they can.
  const silent = postProblem({ school, me }, node);
  const posts = postsFor({ school, me }, node);
  // Called without an id, this finds the posts that answer nothing, which form the outer list.
  const answersTo = (to?: string) => posts.filter((post) => post.to === to);
  return html`${opening}
    <p>发起人：${nameIn(school, node.group_id, node.creator)}</p>
    <ul id="said" data-list>
      ${answersTo().map(
        (post) =>
          html`<li id="${post.id}">
            ${said(school, node.group_id, post)}
            <ul id="to-${post.id}" data-list>
              ${answersTo(post.id).map((answer) => html`<li id="${answer.id}">${said(school, node.group_id, answer)}</li>`)}
            </ul>
            ${!silent && html`<details><summary>回复</summary>${posting(me, node, '回复', post.id)}</details>`}
          </li>`,
      )}
    </ul>
    <section id="posting">${silent ? html`<p id="silent">${silent}</p>` : posting(me, node, '发表')}</section>
    ${sending}`;
};
