import { createStore, useStore } from '../../platform/createStore';

export type RentalPage = 'home' | 'unitHarga' | 'paketKuota' | 'aturan' | 'outlet';

/** What the rental settings show. A tablet that turns or locks comes back to it. */
const shown = createStore<{ page: RentalPage; categoryId: string; isWeek: boolean }>({
  page: 'home',
  categoryId: '',
  isWeek: false,
});
export const getRentalPage = shown.get;
export const useRentalPage = () => useStore(shown);
export const openRentalPage = (page: RentalPage, categoryId = shown.get().categoryId) =>
  shown.set((now) => ({ ...now, page, categoryId }));
export const showWeek = (isWeek: boolean) => shown.set((now) => ({ ...now, isWeek }));
