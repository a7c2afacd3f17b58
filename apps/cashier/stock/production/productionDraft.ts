import { onCacheWipe } from '../../api/cache/cacheWipe';
import { newClientEventId } from '../../api/write/clientEventId';
import { createStore } from '../../platform/createStore';

/** What is being noted as made. It outlives its view: a tablet turns or locks. */
export interface ProductionDraft {
  itemId: string;
  variantId: string;
  /** As typed, in `unit`. */
  text: string;
  unit: string;
  note: string;
  eventId: string;
  /** Sent, and no answer came: it may be booked, so only the very same may be sent again. */
  isUnsure?: boolean;
}

export const productionDraft = createStore<ProductionDraft | null>(null);
onCacheWipe(() => productionDraft.set(null));

export const startProduction = (itemId: string, variantId: string, unit: string): void =>
  productionDraft.set((now) =>
    now?.isUnsure || now?.variantId === variantId
      ? now
      : { itemId, variantId, unit, text: '', note: '', eventId: newClientEventId() },
  );

export const changeProduction = (part: Partial<ProductionDraft>): void =>
  productionDraft.set((now) => now && { ...now, ...part });
