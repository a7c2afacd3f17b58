import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { sortBySizeLabel } from '@meradin/domain/text/sizeLabel';
import type { ItemVariant, Names } from '@meradin/wire/catalog/items';

type Labelled = Pick<ItemVariant, 'name_localized' | 'attributes' | 'sku'>;

export const localizedVariantName = (names?: Names | null): string =>
  pickLocalized(names, 'id-ID', '').trim();

interface LabelChoice {
  /** Such as the item's name; for the first one only. */
  fallback?: string;
  /** Sizes stand in their order by their Indonesian names. */
  locale?: string;
}

/** What a size is called. */
export function variantLabel(
  variant: Labelled,
  index: number,
  { fallback, locale = 'id-ID' }: LabelChoice = {},
): string {
  const { name_localized, attributes, sku } = variant;
  const values = Object.values(attributes ?? {}).filter((value) => typeof value === 'string' && value.trim());
  return (
    pickLocalized(name_localized, locale, '').trim() ||
    values.map((value) => value.trim()).join(' / ') ||
    (index === 0 && fallback) ||
    sku?.trim() ||
    `Varian ${index + 1}`
  );
}

export const namesOfSize = (
  item: { variants?: readonly Pick<ItemVariant, 'id' | 'name_localized'>[] } | undefined,
  id: string | undefined,
): Names | null | undefined => item?.variants?.find((size) => size.id === id)?.name_localized;

/** A line's size, and whatever else stands behind it, as a guest with another language calls it. */
export function sizeIn(label: string, names: Names | null | undefined, locale: string): string {
  const shown = Object.values(names ?? {})
    .filter((name) => name && (label === name || label.startsWith(`${name} `)))
    .sort((a, b) => b.length - a.length)[0];
  return shown ? pickLocalized(names, locale, shown) + label.slice(shown.length) : label;
}

/** The same in every language. */
export const sizeInAll = (label: string, names: Names | null | undefined): Names => ({
  'id-ID': label,
  ...Object.fromEntries(Object.keys(names ?? {}).map((locale) => [locale, sizeIn(label, names, locale)])),
});

/** Shops tell the first size from the item itself by its code. */
export function shopVariantLabel(variant: Labelled, index: number, fallback: string): string {
  const label = variantLabel(variant, index, { fallback });
  const sku = variant.sku?.trim();
  return index === 0 && label === fallback && sku ? `${fallback} · ${sku}` : label;
}

export const sortVariantsForDisplay = <V extends Labelled>(variants: readonly V[]): V[] =>
  sortBySizeLabel([...variants], (variant, index) => variantLabel(variant, index));

export const selectableVariants = <V extends Labelled & Pick<ItemVariant, 'archived_at'>>(
  variants: readonly V[],
): V[] => sortVariantsForDisplay(variants.filter(({ archived_at }) => !archived_at));

/** What the sizes differ in ("Warna"), when that is one thing and the same for all. */
export function variantDimensionLabel(variants: readonly Pick<ItemVariant, 'attributes'>[]): string {
  const names = variants.map(({ attributes }) =>
    Object.entries(attributes ?? {})
      .filter(([, value]) => typeof value === 'string' && value.trim())
      .map(([name]) => name.trim()),
  );
  const first = names[0]?.[0] ?? '';
  return names.every((own) => own.length === 1 && own[0] === first) ? first : '';
}
