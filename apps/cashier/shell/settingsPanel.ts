import { createStore, useStore } from '../platform/createStore';
import { openView } from './currentView';
import { runLeaveGuard } from './leaveGuard';

const chosen = createStore('');

/** The panel that the settings show; they begin with their first one. */
export const useSettingsPanel = () => useStore(chosen);

export function chooseSettingsPanel(id: string) {
  if (id !== chosen.get()) runLeaveGuard(() => chosen.set(id));
}

/** Leads to one panel of the settings from anywhere. */
export function requestSettingsPanel(id: string): void {
  chooseSettingsPanel(id);
  openView('pengaturan');
}
