/** Browsers hold the file in memory; saving it is a download under its name. */
export async function fetchFile(address: string, _name: string) {
  const response = await fetch(address);
  if (!response.ok) throw new Error(`The file could not be fetched: ${response.status}`);
  return URL.createObjectURL(await response.blob());
}

/** The browser may still be reading it. */
export const removeFile = (uri: string) => void setTimeout(() => URL.revokeObjectURL(uri), 60_000);

export const mayUseAlbum = async () => true;

export async function saveToAlbum(uri: string, name: string) {
  const link = document.createElement('a');
  link.href = uri;
  link.download = name;
  link.click();
}
