import type { ComponentProps } from 'react';
import { Header, IconButton } from '#/components';

type FileHeaderProps = ComponentProps<typeof Header> & {
  /** left out if the file may not be saved */
  onSave?: () => void;
  /** left out if the page has no such button */
  onRefresh?: () => void;
};

/** The header of a page that shows a file or a web page, with buttons to save and reload it. */
export const FileHeader = ({ onSave, onRefresh, children, ...header }: FileHeaderProps) => (
  <Header {...header}>
    {onSave && <IconButton icon="download" label="下载" onPress={onSave} />}
    {onRefresh && <IconButton icon="refresh" label="刷新" onPress={onRefresh} />}
    {children}
  </Header>
);
