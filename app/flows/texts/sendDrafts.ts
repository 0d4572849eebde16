// Shows a dialog for texts that the server refuses.
import './refusals';
import { draftStore } from './saving';

/** Opening the store sends its drafts. Few starts have any, so browsers load this file only when it is needed. */
export const sendDrafts = () => void draftStore();
