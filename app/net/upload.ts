/** A file of this device: `uri` is its local address, `file` the browser's own handle on it. */
export type LocalFile = { uri: string; name: string; type: string; size?: number; file?: File };

/**
 * Posts a form with a file to an object store. The store is not the school's, so none of the user's tokens go along;
 * large files may take as long as they need. Gives the store's answer, or nothing unless it accepted the file.
 */
export function postFile(
  address: string,
  fields: Record<string, string>,
  file: LocalFile,
  onProgress?: (percent: number) => void,
): Promise<Record<string, unknown> | undefined> {
  const form = new FormData();
  for (const [name, value] of Object.entries(fields)) form.append(name, value);
  form.append('file', file.file ?? ({ uri: file.uri, name: file.name, type: file.type } as unknown as Blob), file.name);
  return new Promise((resolve) => {
    const request = new XMLHttpRequest();
    request.open('POST', address);
    request.upload.onprogress = ({ loaded, total }) => onProgress?.(total ? Math.round((loaded / total) * 100) : 0);
    request.onload = () => {
      if (request.status < 200 || request.status >= 300) return resolve(undefined);
      try {
        resolve(JSON.parse(request.responseText));
      } catch {
        // Some stores accept a file with an empty answer.
        resolve({});
      }
    };
    request.onerror = () => resolve(undefined);
    request.onabort = () => resolve(undefined);
    request.send(form);
  });
}
