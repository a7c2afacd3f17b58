import { createStore, useStore } from '../../platform/createStore';
import { closeEditor, getEditing, hasUnsaved } from './editorStore';

/** What the person wanted to do next, while they are asked whether their changes may go. */
const waiting = createStore<{ next: () => void } | null>(null, 'form');
export const useWaitingLeave = () => useStore(waiting);

/** Every way out of the editor, also to another item. */
export function leaveEditor(next: () => void = closeEditor): void {
  const editing = getEditing();
  if (editing && hasUnsaved(editing)) waiting.set({ next });
  else next();
}

export function answerLeave(mayGo: boolean): void {
  const asked = waiting.get();
  waiting.set(null);
  if (mayGo) asked?.next();
}
