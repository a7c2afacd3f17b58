import { createStore, useStore } from '../platform/createStore';
import { onCrash } from './boot/crashGuard';
import { openView } from './currentView';
import { runLeaveGuard } from './leaveGuard';

/** One row of a panel, by the key of its label. Each wish is another object: it may be asked for again. */
interface WantedRow {
  labelKey: string;
}

const chosen = createStore('');
const wanted = createStore<WantedRow | null>(null);
onCrash(() => chosen.set(''));

/** The panel that the settings show; they begin with their first one. */
export const useSettingsPanel = () => useStore(chosen);
/** The row that somebody was led to; it shows itself for a moment. */
export const useWantedRow = () => useStore(wanted);
export const forgetWantedRow = (row: WantedRow) => wanted.set((now) => (now === row ? null : now));

export function chooseSettingsPanel(id: string, labelKey?: string) {
  const show = () => {
    chosen.set(id);
    wanted.set(labelKey ? { labelKey } : null);
  };
  if (id === chosen.get()) show();
  else runLeaveGuard(show);
}

/** Leads to one panel of the settings from anywhere, and there to a row. */
export function requestSettingsPanel(id: string, labelKey?: string): void {
  chooseSettingsPanel(id, labelKey);
  openView('pengaturan');
}
