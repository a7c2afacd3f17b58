import { createStore } from '../platform/createStore';
import { openView } from '../shell/currentView';
import { requestSettingsPanel } from '../shell/settingsPanel';

/** What the list of sales begins with, asked for from elsewhere. */
export const askedSales = createStore<'unassigned' | null>(null);

/** Leads to the sales that a service has no person on. */
export function requestServiceTransaksi(filter: 'unassigned'): void {
  askedSales.set(filter);
  openView('transaksi');
}

/** Leads to what everybody gets. */
export const requestServiceKomisi = (): void => requestSettingsPanel('petugas');
