import { draftFromPromotion } from '@meradin/domain/promo/draft/draftFromPromotion';
import { emptyDraft, type PromoDraft } from '@meradin/domain/promo/draft/promoDraft';
import type { Promotion, PromotionKind } from '@meradin/wire/promo/promotions';
import { newClientEventId } from '../../api/write/clientEventId';
import { pickPromoName } from '../../cart/billPromotions';
import { createStore, useStore } from '../../platform/createStore';

/** What an owner is making or changing. It outlives the screen, as tablets are turned and locked. */
export interface PromoEditing {
  /** One opening is one intention: after a lost answer the same press makes no second offer. */
  eventId: string;
  /** Missing while it is new. */
  promotion?: Promotion;
  /** Null until a kind is chosen. */
  draft: PromoDraft | null;
  isForMembers: boolean;
  orderTypes: readonly string[];
  /** An order may have others beside it. */
  combines: boolean;
  showsFaults: boolean;
}

const editing = createStore<PromoEditing | null>(null);
export const usePromoEditing = () => useStore(editing);
export const closePromoEditor = () => editing.set(null);

export const addPromotion = () =>
  editing.set({
    eventId: newClientEventId(),
    draft: null,
    isForMembers: false,
    orderTypes: [],
    combines: true,
    showsFaults: false,
  });

export const editPromotion = (promotion: Promotion) =>
  editing.set({
    eventId: newClientEventId(),
    promotion,
    draft: draftFromPromotion({ ...promotion, name: pickPromoName(promotion) }),
    isForMembers: promotion.requires_member,
    orderTypes: promotion.order_types,
    combines: !promotion.is_exclusive,
    showsFaults: false,
  });

export const chooseKind = (kind: PromotionKind) => changeEditing({ draft: emptyDraft(kind) });

export const changeEditing = (change: Partial<PromoEditing>) =>
  editing.set((now) => now && { ...now, ...change });

export const changeDraft = (change: Partial<PromoDraft>) =>
  editing.set((now) => (now?.draft ? { ...now, draft: { ...now.draft, ...change } } : now));
