import type { Clipboard } from '#/domain/records';
import { action } from './action';

/** The target of a paste. */
export type Destination = {
  source: Clipboard['source'];
  parent_id: string;
  group_id?: string;
  subgroup_id?: string;
  schema_id?: string;
};

/** Copy and paste of resources and documents. */
export const clipboardActions = {
  clipboardCopy: action<Clipboard>('TA_CLIPBOARD_COPY'),
  clipboardPaste: action<Destination>('TA_CLIPBOARD_PASTE'),
  setClipboard: action<Partial<Clipboard>>('TA_SET_CLIPBOARD'),
};
