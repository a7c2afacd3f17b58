/*
 * Turns a picked card, or a lane of held ones, into a title, a body and actions that a panel or a
 * sheet can show alike. Held cards get the reasons why they wait and no actions; an entry is first
 * reduced to its facts, from which both title and body are made. Nothing is stored here: the
 * callbacks in the options do the work, and the caller decides where the result appears.
 */
import type { ReactNode } from 'react';
import type { EntryOf, OutboxEntry } from '../api/outbox/queue/entry';
import type { Translate } from '../i18n/translate';
import type { HeldOwnerAccess } from '../session/workplace/useHeldOwnerAccess';
import { EntryActions, EntryDetail, hasActions } from './EntryDetail';
import { type EntryLook, entryFacts } from './entryFacts';
import { HeldDetail } from './HeldDetail';
import { heldHowKey, heldLabel } from './laneTexts';
import type { BoardCard, HeldCard, SyncBoard } from './syncBoard';

interface CardDetailOptions {
  look: EntryLook;
  heldAccess: HeldOwnerAccess;
  busy: boolean;
  resend: (entry: OutboxEntry) => void;
  billLateRound: (round: EntryOf<'addLines'>) => void;
  onDelete: (entry: OutboxEntry) => void;
}

/**
 * actions can also be false, when an entry has none, so test it before drawing a foot around it.
 */
export interface CardDetail {
  title: string;
  body: ReactNode;
  actions?: ReactNode;
}

/** What is said of a picked card, for the panel of a tablet and the sheet of a phone. */
export function cardDetail(card: BoardCard, t: Translate, options: CardDetailOptions): CardDetail {
  // A held card has no entry, so it has to return before the entry is read below.
  if (card.kind === 'held') {
    const why = whyHeld([card], t, options.heldAccess);
    return { title: heldLabel(card, t), body: <HeldDetail cards={[card]} why={why} /> };
  }
  const { entry } = card;
  const facts = entryFacts(entry, options.look, t);
  // Resending and deleting are bound to this entry here. Billing a late round is passed on as it
  // is, because it takes only an addLines entry and a card may hold another kind.
  return {
    title: facts.title,
    body: <EntryDetail card={card} facts={facts} />,
    actions: hasActions(card) && (
      <EntryActions
        card={card}
        busy={options.busy}
        onResend={() => options.resend(entry)}
        onBillLateRound={options.billLateRound}
        onDelete={() => options.onDelete(entry)}
      />
    ),
  };
}

/**
 * Takes a list because the advice is chosen for all the cards together: one when a card is picked,
 * the whole lane when nothing else waits.
 */
const whyHeld = (cards: readonly HeldCard[], t: Translate, access: HeldOwnerAccess): string[] => [
  t('sync.panel.heldBody'),
  t(heldHowKey(cards, access)),
];

/** Nothing else waits on this device: what needs to be said is the same for all of it. */
export function onlyHeldDetail(
  { state, lanes }: SyncBoard,
  t: Translate,
  access: HeldOwnerAccess,
): CardDetail | null {
  const [lane] = lanes;
  // With null the caller falls back to its prompt to pick something.
  if (!lane || (state !== 'onlyHeld' && state !== 'noBusiness')) return null;
  const cards = lane.cards.filter((card): card is HeldCard => card.kind === 'held');
  // Without a business, the single hint replaces both of the usual reasons.
  const why = state === 'noBusiness' ? [t('sync.lane.noBusinessHint')] : whyHeld(cards, t, access);
  return { title: t(`sync.lane.${lane.id}`), body: <HeldDetail cards={cards} why={why} /> };
}
