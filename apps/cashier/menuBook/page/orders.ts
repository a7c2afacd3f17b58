import { secureUuidV4 } from '../../platform/random';
import type {
  GuestBill,
  GuestDraft,
  GuestRound,
  HostMessage,
  MenuBookMessage,
  RoundStand,
} from '../messages';
import {
  addToBasket,
  type BasketLine,
  countOf,
  type Dish,
  keyOf,
  leastOf,
  removeBatchLines,
  replaceLine,
  sortedOptions,
  submitLines,
} from './basket';

const AGAIN_MS = 3_000;
/** An answer may have got lost on its way to the page. */
const ASK_MS = 10_000;

export interface OrdersState {
  lines: readonly BasketLine[];
  note: string;
  /** On its way to the till: nobody changes it now. */
  sending: (GuestRound & { batch: readonly BasketLine[]; isLate: boolean }) | null;
  /** What the staff has on the table's bill. */
  bill: GuestBill | null;
  gone: ReadonlySet<string>;
  refused: Extract<HostMessage, { t: 'refused' }> | null;
}

/** What the guests have chosen, and what becomes of it. Nothing here draws. */
export function createOrders(props: {
  dishes: ReadonlyMap<string, Dish>;
  draft?: GuestDraft;
  post: (message: MenuBookMessage) => void;
  onChange: (state: OrdersState) => void;
  onPlaced: (batch: readonly BasketLine[], stand: RoundStand) => void;
}) {
  const { dishes, draft, post } = props;
  let state: OrdersState = {
    lines: restored(draft, dishes),
    note: draft?.note ?? '',
    sending: null,
    bill: null,
    gone: new Set(),
    refused: null,
  };
  let timer: ReturnType<typeof setTimeout> | undefined;

  function change(part: Partial<OrdersState>): void {
    state = { ...state, ...part };
    props.onChange(state);
  }
  const changeLines = (lines: readonly BasketLine[]) => change({ lines, refused: null });

  function send(): void {
    const { sending } = state;
    if (!sending) return;
    const { cid, lines, note } = sending;
    post({ t: 'submit', cid, lines, ...(note && { note }) });
    clearTimeout(timer);
    timer = setTimeout(function ask() {
      post({ t: 'check', cid });
      timer = setTimeout(ask, ASK_MS);
    }, ASK_MS);
  }

  function least(itemId: string, variantId?: string, changed?: BasketLine): number {
    const dish = dishes.get(itemId);
    const others = state.lines.filter((each) => !changed || keyOf(each) !== keyOf(changed));
    return dish ? leastOf(dish, variantId, [...others, ...(state.bill?.lines ?? [])]) : 1;
  }

  return {
    state: () => state,
    /** How many of a dish have to be ordered with the next tap, or with the line that is changed. */
    least,
    add: (line: BasketLine) => changeLines(addToBasket(state.lines, line)),
    replace: (oldKey: string, line: BasketLine) => changeLines(replaceLine(state.lines, oldKey, line)),
    step(line: BasketLine, by: number) {
      const qty = line.qty + by;
      const others = state.lines.filter((each) => keyOf(each) !== keyOf(line));
      if (qty < least(line.itemId, line.variantId, line)) changeLines(others);
      else changeLines(replaceLine(state.lines, keyOf(line), { ...line, qty }));
    },
    /** The menu has changed: a chosen dish costs what it costs now, and may have run out. */
    followMenu(present: ReadonlyMap<string, Dish>) {
      const lines = state.lines.map(({ unavailable: _, ...line }) =>
        canBeHad(line, present) ? line : { ...line, unavailable: true },
      );
      change({ lines, gone: new Set() });
    },
    setNote: (note: string) => change({ note, refused: null }),

    order() {
      const batch = state.lines;
      if (state.sending || batch.length === 0 || batch.some(({ unavailable }) => unavailable)) return;
      // One id for one order, however often it is sent.
      const round = { cid: secureUuidV4(), lines: submitLines(batch), note: state.note.trim() };
      change({ sending: { ...round, batch, isLate: false }, refused: null });
      send();
    },

    receive(message: HostMessage) {
      const { sending } = state;
      if (message.t === 'bill') return change({ bill: message.bill });
      if (!sending || !('cid' in message) || message.cid !== sending.cid) return;
      if (message.t === 'placed') {
        clearTimeout(timer);
        change({ sending: null, note: '', lines: removeBatchLines(state.lines, sending.batch) });
        props.onPlaced(sending.batch, message.stand);
      } else if (message.t === 'unanswered') {
        clearTimeout(timer);
        timer = setTimeout(send, AGAIN_MS);
        change({ sending: { ...sending, isLate: true } });
      } else if (message.t === 'refused') {
        clearTimeout(timer);
        const gone = new Set([...state.gone, ...(message.itemIds ?? [])]);
        const lines = state.lines.map((line) =>
          gone.has(line.itemId) ? { ...line, unavailable: true } : line,
        );
        change({ sending: null, refused: message, gone, lines });
      }
    },

    /** The guests give the device back: the till settles what is under way, and keeps the rest for them. */
    exit(): MenuBookMessage {
      clearTimeout(timer);
      const { sending, note } = state;
      const left = sending ? removeBatchLines(state.lines, sending.batch) : state.lines;
      const lines = submitLines(left.filter(({ unavailable }) => !unavailable));
      return {
        t: 'exit',
        ...(lines.length > 0 && { draft: { lines, note: sending ? '' : note } }),
        ...(sending && {
          unsettled: [{ cid: sending.cid, lines: sending.lines, note: sending.note ?? '' }],
        }),
      };
    },
  };
}

export type Orders = ReturnType<typeof createOrders>;

/** By dish. */
export function countsOf(lines: readonly BasketLine[]): Map<string, number> {
  const counts = new Map<string, number>();
  for (const line of lines) counts.set(line.itemId, (counts.get(line.itemId) ?? 0) + countOf([line]));
  return counts;
}

function canBeHad(
  { itemId, variantId }: Pick<BasketLine, 'itemId' | 'variantId'>,
  dishes: ReadonlyMap<string, Dish>,
): boolean {
  const dish = dishes.get(itemId);
  if (!dish?.orderable || dish.soldOut) return false;
  return !variantId || dish.variants?.some(({ id, soldOut }) => id === variantId && !soldOut) === true;
}

/** The menu may have changed since the guests chose. */
const restored = (draft: GuestDraft | undefined, dishes: ReadonlyMap<string, Dish>): BasketLine[] =>
  (draft?.lines ?? []).flatMap(({ itemId, variantId, qty, modifierIds }) => {
    const dish = dishes.get(itemId);
    if (!dish || !canBeHad({ itemId, variantId }, dishes)) return [];
    return { itemId, ...(variantId && { variantId }), qty, modifierIds: sortedOptions(dish, modifierIds) };
  });
