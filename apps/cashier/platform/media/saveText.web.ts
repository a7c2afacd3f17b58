export const canSaveText = (): boolean => true;

/** Hands a text file over to the browser, which asks or puts it among the downloads. */
export function saveText(name: string, text: string): void {
  // Without the mark, spreadsheets take the text for an older code page.
  const address = URL.createObjectURL(new Blob(['\uFEFF', text], { type: 'text/csv;charset=utf-8' }));
  const link = document.createElement('a');
  link.href = address;
  link.download = name;
  document.body.append(link);
  link.click();
  link.remove();
  // The download has begun only after this turn.
  setTimeout(() => URL.revokeObjectURL(address), 60_000);
}
