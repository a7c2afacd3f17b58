import { lineClassOf } from '@meradin/domain/service/lineClass';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { taxInclusiveDefault } from '../../api/session/taxInclusiveDefault';
import { addLine, changeDraft } from '../../cart/cart';
import { changeCart, getCart } from '../../cart/cartStore';
import { noteAdded } from '../../cart/lastAdded';
import { needsTablePick } from '../../cart/orderTypes';
import { getCatalog } from '../../catalog/useCatalog';
import { applyPadKey } from '../../kit/pad/applyPadKey';
import type { PadKey } from '../../kit/pad/padKeys';
import { beginsFigure } from '../../kit/pad/useRetype';
import type { CartLine, NewCartLine, PreorderMark } from '../../order/cartLine';
import {
  draftFromOpenLine,
  OPEN_AMOUNT_CAP,
  OPEN_PRICE_CAP,
  type OpenItem,
  type OpenUnit,
  openLineFromDraft,
  retypedLine,
} from '../../order/openItem';
import { getTillKind } from '../../order/tillKind';
import { createStore, useStore } from '../../platform/createStore';
import { secureUuidV4 } from '../../platform/random';
import { openSheet } from '../sheets';

type PadField = 'price' | 'amount';

interface Entry {
  item: OpenItem;
  /** What the pad types. */
  field: PadField;
  /** False until a key has said so: whoever comes to a figure types another one. */
  isTyped: boolean;
  /** The last key would have gone above the limit. */
  isCapped: boolean;
  /** Of the draft that is changed. */
  lineId?: string;
  /** Ordered for another day. */
  mark?: PreorderMark | undefined;
  /** What whoever asked for it adds to the line. */
  also?: Partial<NewCartLine>;
}

const EMPTY: OpenItem = {
  name: '',
  unit: 'pcs',
  price: 0,
  amount: 0,
  qty: 1,
  applyPpn: true,
  applyPb1: true,
  taxInclusive: true,
};

/** It lives above the sheet: a tablet that turns loses nothing that was typed. */
const entry = createStore<Entry>({ item: EMPTY, field: 'price', isTyped: false, isCapped: false });

/** Sells something that the catalog doesn't have. `also` joins the line, such as the code that nobody knew as its note. */
export function sellOpenItem(also?: Partial<NewCartLine>): void {
  if (needsTablePick(getTillOutlet(), getCart())) {
    openSheet({ kind: 'place', goOn: () => sellOpenItem(also) });
    return;
  }
  // Whatever bears a code is goods.
  const cls = getTillKind().hasPeople ? ((also?.note ? 'goods' : 'service') as OpenItem['cls']) : undefined;
  const item = { ...EMPTY, name: also?.name ?? '', taxInclusive: taxInclusiveDefault(), ...(cls && { cls }) };
  entry.set({ item, field: 'price', isTyped: false, isCapped: false, also });
  openSheet({ kind: 'openItem' });
}

export function editOpenItem(line: CartLine): void {
  entry.set({
    item: draftFromOpenLine(line),
    field: 'price',
    isTyped: false,
    isCapped: false,
    lineId: line.id,
    mark: line.preorderMark,
  });
  openSheet({ kind: 'openItem' });
}

const change = (item: Partial<OpenItem>) =>
  entry.set((now) => ({ ...now, item: { ...now.item, ...item }, isCapped: false }));

function pressKey(key: PadKey): void {
  const { item, field, isTyped } = entry.get();
  const cap = field === 'price' ? OPEN_PRICE_CAP : OPEN_AMOUNT_CAP;
  const before = isTyped || !beginsFigure(key) ? String(item[field] || '') : '';
  const after = applyPadKey(before, key, 'money', { max: cap });
  const isCapped = key !== 'back' && key !== 'clear' && Number(before + key) > cap;
  entry.set((now) => ({ ...now, item: { ...now.item, [field]: Number(after) }, isTyped: true, isCapped }));
}

/** What a scanner typed was no figure. */
const restore = ({ item, field, isTyped }: Pick<Entry, 'item' | 'field' | 'isTyped'>) =>
  entry.set((now) => ({ ...now, item: { ...now.item, [field]: item[field] }, isTyped, isCapped: false }));

const chooseMark = (mark: PreorderMark | undefined) => entry.set((now) => ({ ...now, mark }));

const chooseField = (field: PadField) =>
  entry.set((now) => ({ ...now, field, isTyped: false, isCapped: false }));

function chooseUnit(unit: OpenUnit): void {
  const { amount } = entry.get().item;
  change({ unit, amount: unit === 'pcs' ? 0 : amount, qty: 1 });
  chooseField('price');
}

/** What is typed into a category of goods is goods, too, unless somebody says otherwise afterwards. */
function chooseCategory(categoryId: string | undefined): void {
  const { cls } = entry.get().item;
  const classes = new Set(
    getCatalog()
      .items.filter((item) => item.category_id === categoryId)
      .map(lineClassOf),
  );
  const [only] = classes.size === 1 ? classes : [];
  change({ categoryId, ...(cls && (only === 'goods' || only === 'service') && { cls: only }) });
}

/** False when the line went to the kitchen meanwhile. */
function confirm(): boolean {
  const { item, lineId, also, mark: preorderMark } = entry.get();
  if (!lineId) {
    const line = { ...also, ...openLineFromDraft(item, also?.note), ...(preorderMark && { preorderMark }) };
    // Work is one line each, so that each can have its people.
    const lines = item.cls === 'service' ? Array(line.qty).fill({ ...line, qty: 1 }) : [line];
    for (const each of lines) {
      const id = secureUuidV4();
      changeCart((cart) => addLine(cart, each, id).cart);
      noteAdded(id);
    }
    return true;
  }
  const before = getCart();
  changeCart((cart) =>
    changeDraft(cart, lineId, ({ preorderMark: _, ...now }) => ({
      ...retypedLine(now, item),
      ...(preorderMark && { preorderMark }),
    })),
  );
  return getCart() !== before;
}

export const useManualItemState = () => ({
  ...useStore(entry),
  change,
  chooseCategory,
  pressKey,
  restore,
  chooseField,
  chooseMark,
  chooseUnit,
  confirm,
});
