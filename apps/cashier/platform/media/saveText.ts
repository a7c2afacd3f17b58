/** Tablets and phones have no place where people look for files; they share texts instead. */
export const canSaveText = (): boolean => false;

export function saveText(_name: string, _text: string): void {
  throw new Error('saveText: only browsers save files');
}
