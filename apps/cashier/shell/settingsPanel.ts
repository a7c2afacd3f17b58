import { createStore, useStore } from '../platform/createStore';
import { openView } from './currentView';

const chosen = createStore('');

/** The panel that the settings show; they begin with their first one. */
export const useSettingsPanel = () => useStore(chosen);
export const chooseSettingsPanel = (id: string) => chosen.set(id);

/** Leads to one panel of the settings from anywhere. */
export function requestSettingsPanel(id: string): void {
  chosen.set(id);
  openView('pengaturan');
}
