/*
 * Works out which setup rows an outlet has and which of them are done, for React components.
 * `useChecklist` takes the rows that apply from `setupRowsOf`, decides what it can from the outlet
 * and local stores, and leaves the rest to `useAnswered`, which asks the server. Those answers
 * land in the module-wide `lastAnswers` store, so they outlive the component that asked and are
 * there at once for the next one.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffect, useSyncExternalStore } from 'react';
import { typeSetupOf, useTypeSetups } from '../../api/outlet/typeSetups';
import { fetchCustomPaymentMethods } from '../../api/payment/customPaymentMethods';
import { fetchPaymentMethods } from '../../api/payment/paymentMethods';
import { peekReceiptSettings } from '../../api/payment/receiptConfig';
import { fetchCommission } from '../../api/service/commission';
import { fetchServiceStaff } from '../../api/service/serviceStaff';
import { getStockMap, subscribeStockMap } from '../../api/stock/stockMap';
import { useCatalog } from '../../catalog/useCatalog';
import { useReceiptConfig } from '../../payment/useReceiptConfig';
import { createStore, useStore } from '../../platform/createStore';
import { useHasPrinter } from '../../printer/useHasPrinter';
import { useRentalConfig } from '../../rental/useRentalConfig';
import { type SetupRowId, setupRowsOf } from './setupRows';
import { useHalalWarning } from './useHalalWarning';

export interface SetupRow {
  id: SetupRowId;
  done: boolean;
}

const SERVICES = ['service', 'member', 'paket'];

/** Only the server knows these. Two people serve before customers can choose one. */
const ASKED: Partial<Record<SetupRowId, (outletId: string) => Promise<boolean>>> = {
  // A failure to fetch the custom methods counts as having none. A failure of the other request
  // rejects the whole question, and the row gets no new answer.
  async qris(outletId) {
    const [methods, own] = await Promise.all([
      fetchPaymentMethods(outletId),
      fetchCustomPaymentMethods(outletId).catch(() => []),
    ]);
    // Matches `qris` alone or followed by an underscore, such as `qris_static`, but not a longer
    // word that merely begins with it.
    const isOn = methods.some(({ method, enabled }) => enabled && /^qris(_|$)/.test(method));
    return isOn || own.some(({ enabled, rail_method }) => enabled && rail_method === 'qris_static');
  },
  petugas: async (outletId) =>
    (await fetchServiceStaff(outletId)).filter(({ archived_at, serves }) => !archived_at && serves).length >
    1,
  // Settings of the outlet are enough, even if each rate has the kind `none`.
  async komisi(outletId) {
    const { settings, rates } = (await fetchCommission(outletId)).current;
    return Boolean(settings) || rates.some(({ kind }) => kind !== 'none');
  },
};

/** What is done of the setup. A question that the server hasn't answered is open: nobody is told "done" by mistake. */
export function useChecklist(outlet: Outlet): SetupRow[] {
  useTypeSetups();
  const { id: outletId, business_type, modules = [] } = outlet;
  const brand = useReceiptConfig();
  const halal = useHalalWarning();
  const hasPrinter = useHasPrinter();
  const { config } = useRentalConfig();
  // Soap alone makes no salon.
  const isOffer = ({ kind }: CatalogItem) => outlet.vertical !== 'service' || SERVICES.includes(kind);
  const hasItems = useCatalog().items.some(isOffer);
  // React compares snapshots by identity, so `getStockMap` has to return the same map until the
  // stock changes.
  const stock = useSyncExternalStore(subscribeStockMap, () => getStockMap(outletId));
  const paysHiburan = typeSetupOf(business_type)?.tax_hint === 'pbjt';
  const ids = setupRowsOf(outlet, { paysHiburan, hasItems });
  const answered = useAnswered(outletId, ids);
  // An empty stock map has to be ruled out by its size, because `every` is true for an empty list.
  const known: Partial<Record<SetupRowId, boolean>> = {
    rental: (config?.units.length ?? 0) > 0,
    menu: hasItems,
    pajak: outlet.tax_confirmed_at !== null,
    printer: hasPrinter,
    stok: stock.size > 0 && [...stock.values()].every(({ neverCounted }) => !neverCounted),
    pbjt: outlet.pbjt_declined_at !== null || modules.includes('pajak_hiburan'),
    tamu: modules.includes('buku_menu') || modules.includes('mode_meja'),
    logo: brand.logoBitmap58 !== '',
    brand: Boolean(brand.titleLine.trim() || brand.footerThankYou.trim()),
    halal:
      !['', 'unspecified'].includes(String(peekReceiptSettings()?.['default_halal_status'] ?? '')) &&
      halal?.status !== 'expired',
  };
  // `??` passes over missing values only: a `false` in `known` is final, while a row absent from
  // both records becomes `false`.
  return ids.map((id) => ({ id, done: known[id] ?? answered[id] ?? false }));
}

/** Kept for the next place that asks: rows that are done only a moment later would move under the finger. */
const lastAnswers = createStore<{ outletId: string; done: Partial<Record<SetupRowId, boolean>> }>({
  outletId: '',
  done: {},
});

function useAnswered(outletId: string, ids: readonly SetupRowId[]) {
  const last = useStore(lastAnswers);
  // A string is compared by value, so the effect below runs again only when the rows differ. The
  // filtered array itself would be new on each render and would ask the server each time.
  const asked = ids.filter((id) => ASKED[id]).join();
  useEffect(() => {
    let isGone = false;
    for (const id of asked.split(',') as SetupRowId[]) {
      ASKED[id]?.(outletId).then(
        (done) =>
          !isGone &&
          lastAnswers.set((now) => ({
            outletId,
            done: { ...(now.outletId === outletId && now.done), [id]: done },
          })),
        () => undefined,
      );
    }
    // An answer that arrives after the outlet has changed or the component has gone is dropped, or
    // it would replace the answers of the outlet now shown.
    return () => {
      isGone = true;
    };
  }, [outletId, asked]);
  // The store holds one outlet's answers at a time, so those of another outlet count as none.
  return last.outletId === outletId ? last.done : {};
}
