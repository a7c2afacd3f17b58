/*
 * Turns a catalog item, and its size if one was chosen, into the line that addService takes;
 * localId and staffId are added there.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { currentLocale } from '../../i18n/translate';
import type { DraftLine } from './bookingDraft';
import { sizeMinutes } from './serviceSizes';

export function draftLineOf(
  item: CatalogItem,
  size?: ItemVariant,
  label?: string,
): Omit<DraftLine, 'localId' | 'staffId'> {
  // The name is stored as text, in the language that is set when the service is picked.
  const name = pickName(item, currentLocale());
  return {
    itemId: item.id,
    variantId: size?.id ?? null,
    name: label ? `${name} · ${label}` : name,
    priceMinor: size?.unit_price_minor ?? item.unit_price_minor,
    durationMin: sizeMinutes(item, size),
    bufferMin: item.buffer_minutes ?? 0,
    modifierIds: [],
  };
}
