/** Tablets and phones have no place where people look for files. */
export const canSaveBlob = (): boolean => false;

export function saveBlob(_name: string, _content: Blob): void {
  throw new Error('saveBlob: only browsers save files');
}
