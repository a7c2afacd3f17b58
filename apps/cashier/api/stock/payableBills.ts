/*
 * Joins supplier invoices with supplier names into a short list of what is still owed, and keeps
 * that list on the device. A fetch that succeeds replaces the stored list as a whole; one that
 * fails falls back to it, unless the server refused, in which case the stored list goes first.
 * Adding or cancelling a bill only writes to the server, so the list shows it after the next
 * fetch.
 */
import { leftOnBill } from '@meradin/domain/stock/supplierBill';
import type { NewSupplierInvoice, SupplierInvoiceList, SupplierList } from '@meradin/wire/stock/purchasing';
import { onCacheWipe } from '../cache/cacheWipe';
import { apiFetch, apiSend } from '../http/client';
import { errorStatus } from '../http/errors';
import { deleteSync, getStringSync, setStringSync } from '../storage/fastStorage';
import { PAYABLE_BILLS_KEY } from '../storage/keys';

/** A supplier's bill of which something is still to be paid. */
export interface PayableBill {
  id: string;
  supplierId: string;
  /** Empty for a supplier that nobody knows. */
  supplierName: string;
  number: string;
  dueDate: string;
  leftMinor: number;
}

/** What falls due first stands first. Never rejects: without an answer it is what the device knows. */
export async function fetchPayableBills(): Promise<PayableBill[]> {
  try {
    const [{ supplier_invoices }, { suppliers }] = await Promise.all([
      apiFetch<SupplierInvoiceList>('/v1/purchasing/invoices'),
      apiFetch<SupplierList>('/v1/suppliers'),
    ]);
    const names = new Map(suppliers.map(({ id, name }) => [id, name]));
    const bills = supplier_invoices
      .map((bill) => ({
        id: bill.id,
        supplierId: bill.supplier_id,
        supplierName: names.get(bill.supplier_id) ?? '',
        number: bill.invoice_number,
        dueDate: bill.due_date,
        leftMinor: leftOnBill(bill),
      }))
      .filter(({ leftMinor }) => leftMinor > 0)
      .sort((a, b) => (keyOf(a) < keyOf(b) ? -1 : 1));
    setStringSync(PAYABLE_BILLS_KEY, JSON.stringify(bills));
    return bills;
  } catch (error) {
    const status = errorStatus(error) ?? 0;
    // A 4xx answer such as 403 means that this till may not have the list, so the stored copy must
    // not outlive it. 408 and 429 are only about timing, and an error without a status counts as
    // 0, so these keep the copy.
    const isRefused = status >= 400 && status < 500 && status !== 408 && status !== 429;
    if (isRefused) clearPayableBillsCache();
    return peekPayableBills() ?? [];
  }
}

export const addSupplierBill = (bill: NewSupplierInvoice) =>
  apiSend<void>('POST', '/v1/purchasing/invoices', bill);

/** What is left of it isn't owed. */
export const cancelSupplierBill = (id: string, client_event_id: string, approval?: string) =>
  apiSend<void>(
    'POST',
    `/v1/purchasing/invoices/${encodeURIComponent(id)}/cancel`,
    { client_event_id },
    { approval },
  );

/**
 * Compared as text: "2026-03-05 A" comes before "2026-03-05 B", and both before "2026-03-09 C".
 */
const keyOf = ({ dueDate, number }: PayableBill) => `${dueDate} ${number}`;

/**
 * Null means that nothing usable is stored, while an empty array means that nothing was owed at
 * the last fetch.
 */
export function peekPayableBills(): PayableBill[] | null {
  try {
    const stored: unknown = JSON.parse(getStringSync(PAYABLE_BILLS_KEY) ?? 'null');
    return Array.isArray(stored) ? stored : null;
  } catch {
    return null;
  }
}

export const clearPayableBillsCache = (): void => deleteSync(PAYABLE_BILLS_KEY);
onCacheWipe(clearPayableBillsCache);
