import { createStore, useStore } from '../../platform/createStore';

/** The save bar of the open settings page, for the screen that draws it. */
export interface SaveBarState {
  dirty: boolean;
  saving: boolean;
  /** What the save covers. */
  scope?: string;
  onSave: () => void;
  /** Throws the changes away. */
  onCancel: () => void;
}

const saveBar = createStore<SaveBarState | null>(null);
export const getSaveBar = saveBar.get;
export const setSaveBar = (state: SaveBarState | null) => saveBar.set(state);
export const useSaveBar = () => useStore(saveBar);
