export const canSaveBlob = (): boolean => true;

/** Hands a file over to the browser, which asks or puts it among the downloads. */
export function saveBlob(name: string, content: Blob): void {
  const address = URL.createObjectURL(content);
  const link = document.createElement('a');
  link.href = address;
  link.download = name;
  document.body.append(link);
  link.click();
  link.remove();
  // The download has begun only after this turn.
  setTimeout(() => URL.revokeObjectURL(address), 60_000);
}
