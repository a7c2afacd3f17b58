import { asVertical } from '@meradin/domain/outlet/vertical';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { newClientEventId } from '../../api/write/clientEventId';
import type { PickedImage } from '../../kit/media/pickedImage';
import { createStore, useStore } from '../../platform/createStore';
import { openView } from '../../shell/currentView';
import { type ItemDraft, sizesOf, toDraft, toDuplicateDraft } from './itemDraft';
import { draftConflicts, isSame, rebaseDraft } from './mergeDraft';
import { isSoldAnew } from './weigh/sellUnit';

/** The item that is being edited. It stays when the person looks at something else or turns the device. */
export interface ItemEditing {
  /** As the server has it; missing until it is made. */
  item?: CatalogItem;
  draft: ItemDraft;
  /** What the draft began with. */
  base: ItemDraft;
  /** To be sent with the next save. */
  photo?: PickedImage;
  /** What lies typed in the tabs that save by themselves, by a name of the tab's own. */
  typed: Readonly<Record<string, unknown>>;
  tab: string;
  /** Somebody else has changed the same fields meanwhile. */
  isStale?: boolean;
  /** It was made just now: what comes next is offered. */
  isCreated?: boolean;
  /** Counts how often somebody was led to its price. */
  priceAsked?: number;
  /** A repeated try makes no second item. */
  eventId: string;
  /** Under which it was sent already: after a lost answer the menu may have it. */
  sentName?: string;
  /** The item that this one began as. */
  copyOf?: CatalogItem;
  /** The view from which somebody came here, and to which they go back. */
  cameFrom?: string;
}

const editing = createStore<ItemEditing | null>(null, 'form');
export const getEditing = editing.get;
export const useEditing = () => useStore(editing);
/** Of the open item: empty for a new one, null for none. Typing into its fields redraws nobody who asks this. */
export const useOpenId = () => useStore(editing, (now) => now && (now.item?.id ?? ''));

export const editorVertical = () => asVertical(getTillOutlet()?.vertical) ?? 'fnb';

function open(state: Pick<ItemEditing, 'item' | 'draft' | 'base' | 'copyOf' | 'cameFrom'>): void {
  editing.set({ typed: {}, tab: 'info', eventId: newClientEventId(), ...state });
}

export function editItem(item: CatalogItem, cameFrom?: string): void {
  const draft = toDraft(item, editorVertical());
  open({ item, draft, base: draft, cameFrom });
}

/** What follows in a menu is most often of the same kind: `like` gives it its category and station. */
export function addItem(like?: Pick<ItemDraft, 'categoryId' | 'kitchenStation'>): void {
  const { categoryId = '', kitchenStation = '' } = like ?? {};
  const draft = { ...toDraft(undefined, editorVertical()), categoryId, kitchenStation };
  open({ draft, base: draft });
}

/** Its contents follow once it is made. */
export function addBundle(): void {
  const draft = { ...toDraft(undefined, editorVertical()), kind: 'bundle', trackStock: false };
  open({ draft, base: draft });
}

export function duplicateItem(item: CatalogItem, suffix: string): void {
  const vertical = editorVertical();
  const draft = toDuplicateDraft(item, vertical, suffix);
  open({ draft, base: toDraft(undefined, vertical), copyOf: item });
}

export function closeEditor(): void {
  const cameFrom = editing.get()?.cameFrom;
  editing.set(null);
  if (cameFrom) openView(cameFrom);
}

const change = (part: Partial<ItemEditing>) => editing.set((now) => now && { ...now, ...part });

export const openTab = (tab: string) => change({ tab, isCreated: false });
/** Its pad opens where the price stands. */
export const askPrice = () =>
  editing.set(
    (now) =>
      now && {
        ...now,
        tab: now.tab === 'price' ? 'price' : 'info',
        priceAsked: (now.priceAsked ?? 0) + 1,
      },
  );
export const forgetStale = () => change({ isStale: false });
export const noteSent = (sentName: string) => change({ sentName });
export const showCreated = () => change({ isCreated: true });
export const setPhoto = (photo: PickedImage | undefined) => change({ photo });
export const changeDraft = (part: Partial<ItemDraft>) =>
  editing.set((now) => now && { ...now, draft: { ...now.draft, ...part }, isCreated: false });

/** For a tab with a form of its own: what is typed survives another tab, and nobody leaves it by accident. */
export function useTyped<Form>(name: string): [Form | undefined, (form: Form | undefined) => void] {
  const typed = useStore(editing, (now) => now?.typed[name]) as Form | undefined;
  const set = (form: Form | undefined) =>
    editing.set((now) => now && { ...now, typed: { ...now.typed, [name]: form } });
  return [typed, set];
}

export const hasUnsaved = ({ draft, base, photo, typed }: ItemEditing): boolean =>
  photo !== undefined || !isSame(draft, base) || Object.values(typed).some((form) => form !== undefined);

/**
 * Takes over what the server says now, and keeps what the person has changed. Answers that arrive late, or for the
 * item that was open before, change nothing.
 */
export function adoptServerRow(item: CatalogItem): boolean {
  const now = editing.get();
  if (!now?.item || now.item.id !== item.id) return false;
  if (Date.parse(item.updated_at) < Date.parse(now.item.updated_at)) return false;
  if (item === now.item) return true;
  const theirs = toDraft(item, editorVertical());
  const isStale = now.isStale || draftConflicts(now.draft, now.base, theirs).length > 0;
  const draft = { ...rebaseDraft(now.draft, now.base, theirs), ...untypedAmounts(now) };
  editing.set({ ...now, item, base: theirs, draft, isStale });
  return true;
}

/** Of another unit: what a kilogram costs by now is not what a gram does. */
function untypedAmounts(now: ItemEditing): Partial<ItemDraft> {
  const { priceMinor, costMinor } = now.draft;
  return isSoldAnew(now) ? { ...(!priceMinor && { priceMinor }), ...(!costMinor && { costMinor }) } : {};
}

/** The item exists now: whatever goes wrong afterwards is tried again without making another. */
export function settleCreated(item: CatalogItem): void {
  const now = editing.get();
  if (!now || now.item) return;
  const base = toDraft(item, editorVertical());
  const draft = rebaseDraft(now.draft, now.base, base);
  // The prices of a copy were typed by the sizes of the first one.
  const ofSizes = sizesOf(item).length > 0 && { sizePrices: {}, priceMinor: base.priceMinor };
  editing.set({ ...now, item, base, draft: { ...draft, ...ofSizes } });
}

/** After a save: what was `sent` is now as the server keeps it, and what was typed since then is still to be saved. */
export function settleSaved(item: CatalogItem, sent: ItemDraft): void {
  const now = editing.get();
  if (now?.item?.id !== item.id) return;
  const base = toDraft(item, editorVertical());
  editing.set({ ...now, item, base, draft: rebaseDraft(now.draft, sent, base) });
}
