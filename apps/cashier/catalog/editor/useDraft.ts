import { useEditing } from './editorStore';

/** For everything inside the editor, which is only drawn while an item is open. */
export function useOpenItem() {
  const editing = useEditing();
  if (!editing) throw new Error('useOpenItem: no item is being edited');
  return editing;
}

export const useDraft = () => useOpenItem().draft;
