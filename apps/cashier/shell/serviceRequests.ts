import { createStore } from '../platform/createStore';
import { openView } from './currentView';
import { requestSettingsPanel } from './settingsPanel';

/** With which sales the list is to begin: those of today that a service has no person on, or a customer's. */
export const askedSales = createStore<'unassigned' | { customer: string; isToday: boolean } | null>(null);

/** Leads to the sales that a service has no person on. */
export function requestServiceTransaksi(): void {
  askedSales.set('unassigned');
  openView('transaksi');
}

/** Leads to what a customer has paid, or to one sale or open bill: "#0012". */
export function requestSalesOf(customer: string, isToday: boolean): void {
  askedSales.set({ customer, isToday });
  openView('transaksi');
}

/** Leads to what everybody gets. */
export const requestServiceKomisi = (): void => requestSettingsPanel('petugas');
