import { createStore, useStore } from '../../platform/createStore';

/** What is edited on the open settings page, for the screen that draws the save bar. */
export interface SaveBarState {
  dirty: boolean;
  saving: boolean;
  /** Something that can't do without is missing. */
  incomplete?: boolean;
  /** What the save covers. */
  scope?: string;
  /** What is about to change, in a line. */
  detail?: string;
  /** Why it could not be saved. */
  problem?: string | null;
  /** Answers whether it is saved. */
  onSave: () => Promise<boolean>;
  /** Throws the changes away. */
  onCancel: () => void;
}

const saveBar = createStore<SaveBarState | null>(null, 'device');
export const getSaveBar = saveBar.get;
export const setSaveBar = (state: SaveBarState | null) => saveBar.set(state);
export const useSaveBar = () => useStore(saveBar);
