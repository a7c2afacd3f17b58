import { asVertical } from '@meradin/domain/outlet/vertical';
import type { CatalogItem } from '@meradin/wire/catalog/items';
import type { NewItem } from '@meradin/wire/catalog/itemWrites';
import { onCacheWipe } from '../../api/cache/cacheWipe';
import { getTillOutlet } from '../../api/outlet/useTillOutlet';
import { newClientEventId } from '../../api/write/clientEventId';
import { createStore, useStore } from '../../platform/createStore';
import { nameByKilo } from '../byKilo';

export interface QuickItem {
  name: string;
  /** Digits. */
  price: string;
  categoryId: string;
  halalStatus: string;
  barcode: string;
  /** Work of somebody, or something off the shelf. Missing where only one of them is sold. */
  cls?: 'service' | 'goods' | undefined;
  /** Opens the door for the day on which it is bought. */
  isDayPass?: boolean | undefined;
  /** One for each item, kept until the server has answered. */
  eventId: string;
  /** Sent, and no answer came: it may exist, so only the very same may be sent again. */
  isUnanswered?: boolean;
}

const newItem = (about: Partial<QuickItem> = {}): QuickItem => ({
  name: '',
  price: '',
  categoryId: '',
  halalStatus: '',
  barcode: '',
  ...about,
  eventId: newClientEventId(),
});

/** It outlives its sheet: a tablet turns or locks. */
const form = createStore<QuickItem>(newItem());
onCacheWipe(() => form.set(newItem()));

export const useQuickItem = () => useStore(form);
export const changeQuickItem = (part: Partial<QuickItem>) => form.set((now) => ({ ...now, ...part }));

/** Begins with what is known of it. One that may have been made comes first. */
export const startQuickItem = (about: Pick<Partial<QuickItem>, 'name' | 'barcode' | 'isDayPass'>) =>
  form.set((now) => (now.isUnanswered ? now : newItem({ categoryId: now.categoryId, ...about })));

/** The next one most often belongs to the same category. */
export const nextQuickItem = () => form.set(({ categoryId, cls }) => newItem({ categoryId, cls }));

/** Services sell goods, too, and a shop may make copies: only the owner knows. Whatever has a barcode is goods. */
export function classOf({ barcode, isDayPass, cls }: QuickItem): QuickItem['cls'] {
  const vertical = asVertical(getTillOutlet()?.vertical);
  if (barcode !== '' || isDayPass || vertical === 'fnb') return undefined;
  return cls ?? (vertical === 'service' ? 'service' : 'goods');
}

const DAY_PASS = {
  kind: 'member',
  revenue_class: 'service',
  member: { duration_unit: 'days', duration_value: 1, day_pass: true },
} as const;
const WORK = { kind: 'service', revenue_class: 'service' } as const;

/** What has a barcode is counted, as everything in a shop. */
export function quickItemBody(item: QuickItem): NewItem {
  const cls = classOf(item);
  const isGood = item.barcode !== '' || cls === 'goods';
  const weighed = cls === 'service' || item.isDayPass ? null : nameByKilo(item.name);
  const named = {
    client_event_id: item.eventId,
    name_localized: { 'id-ID': weighed ?? item.name.trim() },
  };
  if (item.isDayPass) return { ...named, ...DAY_PASS, unit_price_minor: Number(item.price) };
  return {
    ...named,
    ...(isGood ? { kind: 'good' } : cls === 'service' ? WORK : { kind: 'menu_item' }),
    ...(weighed !== null && { kind: 'weight', weight_unit_label: 'kg' }),
    unit_price_minor: Number(item.price),
    ...(isGood && { is_inventory_tracked: true }),
    ...(item.barcode && { barcode: item.barcode }),
    ...(item.categoryId && { category_id: item.categoryId }),
    ...(item.halalStatus && { halal_status: item.halalStatus as CatalogItem['halal_status'] }),
  };
}
