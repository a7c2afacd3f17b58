import { saveBlob } from './saveBlob.web';

export const canSaveText = (): boolean => true;

export function saveText(name: string, text: string): void {
  // Without the mark, spreadsheets take the text for an older code page.
  saveBlob(name, new Blob(['\uFEFF', text], { type: 'text/csv;charset=utf-8' }));
}
