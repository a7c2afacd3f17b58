import { createStore } from '../platform/createStore';
import { openView } from './currentView';
import { requestSettingsPanel } from './settingsPanel';

/** The list of sales is to begin with those of today that a service has no person on. */
export const askedSales = createStore(false);

/** Leads to the sales that a service has no person on. */
export function requestServiceTransaksi(): void {
  askedSales.set(true);
  openView('transaksi');
}

/** Leads to what everybody gets. */
export const requestServiceKomisi = (): void => requestSettingsPanel('petugas');
