import type { ItemVariant } from '@meradin/wire/catalog/items';
import type { VariantChange } from '@meradin/wire/catalog/itemWrites';
import { localizedVariantName } from '../../variantLabel';
import { useTyped } from '../editorStore';
import { renamed } from '../itemNames';

/** A size as its fields show it. */
export interface SizeFields {
  name: string;
  price: string;
  cost: string;
  barcode: string;
  sku: string;
  minOrder: string;
  /** Of work that takes longer in this size. */
  minutes: string;
  /** Remind when there are no more than this; undefined until somebody changes it. */
  minStock?: string;
}

interface SizeEdit {
  size: ItemVariant;
  fields: SizeFields;
}

export function useSizeEdit() {
  const [edit, setEdit] = useTyped<SizeEdit>('size');
  const open = (size: ItemVariant) => setEdit({ size, fields: sizeFields(size) });
  const change = (part: Partial<SizeFields>) =>
    edit && setEdit({ ...edit, fields: { ...edit.fields, ...part } });
  return { edit, open, change, close: () => setEdit(undefined) };
}

export const sizeFields = (size: ItemVariant): SizeFields => ({
  name: localizedVariantName(size.name_localized),
  price: String(size.unit_price_minor),
  cost: String(size.unit_cost_minor || ''),
  barcode: size.barcode ?? '',
  sku: size.sku ?? '',
  minOrder: (size.min_order_qty ?? 0) > 1 ? String(size.min_order_qty) : '',
  minutes: String(size.duration_minutes || ''),
});

/** Only what the person has changed: a colleague may have changed the rest. */
export function sizeChange(size: ItemVariant, fields: SizeFields): VariantChange {
  const before = sizeFields(size);
  const is = (field: keyof SizeFields) => fields[field]?.trim() !== before[field]?.trim();
  return {
    ...(is('name') && { name_localized: renamed(size.name_localized, fields.name) }),
    ...(is('price') && { unit_price_minor: Number(fields.price) || 0 }),
    ...(is('cost') && { unit_cost_minor: Number(fields.cost) || null }),
    ...(is('barcode') && { barcode: fields.barcode.trim() || null }),
    ...(is('sku') && { sku: fields.sku.trim() || null }),
    ...(is('minOrder') && { min_order_qty: Number(fields.minOrder) || null }),
    ...(is('minutes') && { duration_minutes: Number(fields.minutes) || null }),
  };
}
