import { pickName } from '@meradin/domain/catalog/localizedName';
import { type ContactLocale, LOCALES } from '@meradin/domain/contact/contactLocale';
import { items } from '../catalog/itemRows.ts';
import type { Db } from '../core/store/store.ts';

/** A booked service in the language of its customer, unless the catalog calls it something else by now. */
export function serviceName(
  db: Db,
  { item_id, name }: { item_id?: string | null; name: string },
  lang: ContactLocale,
): string {
  const item = db.find(items, item_id);
  const booked = item ? pickName(item, 'id-ID') : '';
  if (!item || (name !== booked && !name.startsWith(`${booked} · `))) return name;
  return pickName(item, LOCALES[lang]) + name.slice(booked.length);
}

/** "Potong + keramas, Andi", as customers read on their pages what was agreed. */
export const servedText = (
  db: Db,
  line: Parameters<typeof serviceName>[1] & { staff_name?: string | null },
  lang: ContactLocale,
): string => [serviceName(db, line, lang), line.staff_name].filter(Boolean).join(', ');
