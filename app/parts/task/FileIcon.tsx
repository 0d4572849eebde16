/*
 * Picks a resource's icon and colour from its type, name and MIME type, and draws folders slightly
 * smaller; a missing type counts as 0.
 */
import { AppIcon } from '#/components';
import { getFileIconByType } from '#/domain/files';
import { NodeType } from '#/domain/tree';

type FileIconProps = { node: { type?: number; name?: string; mimetype?: string } };

/** The icon for a resource's type. */
export function FileIcon({ node: { type = 0, name, mimetype } }: FileIconProps) {
  const { icon, color } = getFileIconByType(type, name, mimetype);
  const Icon = AppIcon[icon];
  return <Icon size={type === NodeType.folder ? 18 : 20} color={color} />;
}
