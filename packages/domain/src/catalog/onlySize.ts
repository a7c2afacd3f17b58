import { pickLocalized } from './localizedName.ts';
import { nameKey } from './nameKey.ts';

interface Size {
  name_localized?: Readonly<Record<string, string>> | null | undefined;
  sku?: string | null | undefined;
  barcode?: string | null | undefined;
}

/** Of the sizes that are sold: an only one that nobody has named stands for the item itself. */
export function unnamedSize<S extends Size>([only, ...others]: readonly S[]): S | undefined {
  if (!only || others.length > 0) return undefined;
  const name = nameKey(pickLocalized(only.name_localized, 'id-ID', ''));
  return name === '' || name === nameKey(only.sku ?? '') ? only : undefined;
}

/** The first real size takes its place. What has a barcode stays beside it: that is on the goods. */
export function absorbTarget<S extends Size>(live: readonly S[]): S | undefined {
  const only = unnamedSize(live);
  return only?.barcode?.trim() ? undefined : only;
}
