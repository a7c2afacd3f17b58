import { createStore, useStore } from '../../platform/createStore';

export type RentalPage = 'home' | 'unitHarga' | 'paketKuota' | 'aturan' | 'outlet';

/** What the rental settings show. A tablet that turns or locks comes back to it. */
const shown = createStore<{ page: RentalPage; categoryId: string }>({ page: 'home', categoryId: '' });
export const useRentalPage = () => useStore(shown);
export const openRentalPage = (page: RentalPage, categoryId = shown.get().categoryId) =>
  shown.set({ page, categoryId });
