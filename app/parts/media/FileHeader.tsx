import type { ComponentProps } from 'react';
import { Header, IconButton } from '#/components';

type FileHeaderProps = ComponentProps<typeof Header> & {
  /** left out where nobody may save it */
  onSave?: () => void;
  onRefresh: () => void;
};

/** Heads a page that shows a file or a web page: the user may save it, and load it anew. */
export const FileHeader = ({ onSave, onRefresh, children, ...header }: FileHeaderProps) => (
  <Header {...header}>
    {onSave && <IconButton icon="download" label="下载" onPress={onSave} />}
    <IconButton icon="refresh" label="刷新" onPress={onRefresh} />
    {children}
  </Header>
);
