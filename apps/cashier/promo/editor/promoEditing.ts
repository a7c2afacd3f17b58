import { isForMembers } from '@meradin/domain/promo/bill/storedPromotion';
import { draftFromPromotion } from '@meradin/domain/promo/draft/draftFromPromotion';
import { emptyDraft, type PromoDraft } from '@meradin/domain/promo/draft/promoDraft';
import type { Promotion, PromotionKind } from '@meradin/wire/promo/promotions';
import { newClientEventId } from '../../api/write/clientEventId';
import { pickPromoName } from '../../cart/billPromotions';
import { isSame, rebaseDraft } from '../../catalog/editor/mergeDraft';
import { createStore, useStore } from '../../platform/createStore';
import { ALWAYS, type OfferTimes, timesOf } from './offerTimes';

/** What an owner is making or changing. It outlives the screen, as tablets are turned and locked. */
export interface PromoEditing {
  /** One opening is one intention: after a lost answer the same press makes no second offer. */
  eventId: string;
  /** An answer got lost: the server may have it as it was typed then. */
  mayExist?: true;
  /** Missing while it is new. */
  promotion?: Promotion;
  /** Null until a kind is chosen. */
  draft: PromoDraft | null;
  /** Of kinds that were looked at before. */
  drafts: Readonly<Record<string, PromoDraft>>;
  isForMembers: boolean;
  orderTypes: readonly string[];
  /** An order may have others beside it. */
  combines: boolean;
  times: OfferTimes;
  showsFaults: boolean;
  isChanged: boolean;
}

const editing = createStore<PromoEditing | null>(null, 'form');
export const usePromoEditing = () => useStore(editing);

/** Only the one that was sent: somebody may have opened another before the answer came. */
const settle = (eventId: string, settled: (now: PromoEditing) => PromoEditing | null) =>
  editing.set((now) => (now?.eventId === eventId ? settled(now) : now));
export const closeSaved = ({ eventId }: PromoEditing) => settle(eventId, () => null);
export const keepUnanswered = ({ eventId }: PromoEditing) =>
  settle(eventId, (now) => ({ ...now, mayExist: true }));

/** Answers how to go on with what was typed; null where nothing was. */
export function leavePromoEditor(): (() => void) | null {
  const left = editing.get();
  editing.set(null);
  return left?.isChanged ? () => editing.set(left) : null;
}

const untouched = { drafts: {}, showsFaults: false, isChanged: false };

/** Whoever runs some of the outlets begins with theirs. */
export const addPromotion = (outletIds: readonly string[] = []) =>
  editing.set({
    eventId: newClientEventId(),
    draft: null,
    isForMembers: false,
    orderTypes: [],
    combines: true,
    times: { ...ALWAYS, outletIds },
    ...untouched,
  });

const fieldsOf = (promotion: Promotion) => ({
  draft: draftFromPromotion({ ...promotion, name: pickPromoName(promotion) }),
  isForMembers: isForMembers(promotion),
  orderTypes: promotion.order_types as readonly string[],
  combines: !promotion.is_exclusive,
  times: timesOf(promotion),
});

export const editPromotion = (promotion: Promotion) =>
  editing.set({ eventId: newClientEventId(), promotion, ...fieldsOf(promotion), ...untouched });

/** Whether it came with its code, which no device keeps. */
export const isWhole = ({ requires_coupon_code, coupon_code }: Promotion): boolean =>
  !requires_coupon_code || Boolean(coupon_code);

/** What was typed, laid over the offer as it is by now: others may have changed it since it was opened. */
export function laidOver(typed: PromoEditing, offers: readonly Promotion[]): PromoEditing {
  const { promotion: before, draft, isForMembers, orderTypes, combines, times } = typed;
  const promotion = offers.find(({ id }) => id === before?.id);
  if (!before || !draft || !promotion || !isWhole(promotion) || isSame(promotion, before)) return typed;
  // What was sent without an answer may stand there already: all of the form counts, also what was typed back.
  if (typed.mayExist) return { ...typed, promotion };
  const [base, theirs] = [fieldsOf(before), fieldsOf(promotion)];
  const merged = rebaseDraft({ draft, isForMembers, orderTypes, combines, times }, base, theirs);
  // What was typed for one kind says nothing of another.
  const isOtherKind = theirs.draft.kind !== draft.kind && !isSame(draft, base.draft);
  return { ...typed, promotion, ...merged, ...(isOtherKind && { draft }) };
}

export const followOffers = (offers: readonly Promotion[]) =>
  editing.set((now) => now && laidOver(now, offers));

let asked = 0;

/** Of several the last that was asked for, unless somebody has begun something else meanwhile. */
export async function editOnceRead(own: Promise<Promotion | undefined>): Promise<void> {
  const [turn, before] = [++asked, editing.get()];
  const promotion = await own;
  if (promotion && turn === asked && editing.get() === before) editPromotion(promotion);
}

const keyOf = ({ kind, target }: Pick<PromoDraft, 'kind' | 'target'>) => `${target} ${kind}`;

/** Whoever looks at another kind and comes back finds what was typed. */
export const chooseKind = (kind: PromotionKind, target: PromoDraft['target']) =>
  editing.set(
    (now) => now && { ...now, draft: now.drafts[keyOf({ kind, target })] ?? emptyDraft(kind, target) },
  );

export const backToKinds = () =>
  editing.set((now) =>
    now?.draft
      ? {
          ...now,
          drafts: { ...now.drafts, [keyOf(now.draft)]: now.draft },
          draft: null,
          showsFaults: false,
        }
      : now,
  );

export const changeEditing = (change: Partial<PromoEditing>) =>
  editing.set((now) => now && { ...now, isChanged: true, ...change });

export const changeDraft = (change: Partial<PromoDraft>) =>
  editing.set((now) => (now?.draft ? { ...now, isChanged: true, draft: { ...now.draft, ...change } } : now));
