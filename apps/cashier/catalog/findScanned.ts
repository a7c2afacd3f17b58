import { isTempOutActive } from '@meradin/domain/catalog/availability';
import { pickName } from '@meradin/domain/catalog/localizedName';
import { minimumOf } from '@meradin/domain/options/selection';
import { cleanLine } from '@meradin/domain/text/cleanLine';
import type { CatalogItem, ItemVariant } from '@meradin/wire/catalog/items';
import { dateNow } from '../api/http/serverClock';
import { currentLocale } from '../i18n/translate';
import { atOnce } from '../platform/steps';
import { type Coded, codesOf } from './codes';
import { type Catalog, getCatalog } from './useCatalog';

/** What stands behind a code, for every till. */
export type Scanned =
  /** Nothing is left to choose. `size` is missing where there is only one. */
  | { kind: 'add'; item: CatalogItem; size?: ItemVariant }
  /** A weight, a size, a required option, a serial number or the contents of a package. */
  | { kind: 'choose'; item: CatalogItem; size?: ItemVariant }
  | { kind: 'out' | 'hidden'; name: string }
  /** "unknown" may be the code of goods that nobody has entered yet; "miss" is none. */
  | { kind: 'unknown' | 'notLoaded' | 'miss'; code: string };

function codedBy(code: string, catalog: Catalog): Coded | undefined {
  const lookup = atOnce(codesOf(catalog));
  return lookup.get(code) ?? lookup.get(code.toLowerCase());
}

/** The item that a search finds by the code of itself or of one of its sizes. */
export const itemIdOfCode = (typed: string, catalog: Catalog): string | undefined =>
  codedBy(cleanLine(typed), catalog)?.item.id;

export function findScanned(scanned: string, catalog = getCatalog(), now = dateNow()): Scanned {
  const code = cleanLine(scanned);
  if (!code) return { kind: 'miss', code };
  const coded = codedBy(code, catalog);
  if (!coded) {
    if (catalog.status !== 'ok') return { kind: 'notLoaded', code };
    return { kind: /^\d{8,}$/.test(code) ? 'unknown' : 'miss', code };
  }
  const { item, size, isHidden } = coded;
  const name = pickName(item, currentLocale());
  if (isHidden) return { kind: 'hidden', name };
  if (isTempOutActive(item.temp_out_until, now)) return { kind: 'out', name };
  const asks =
    item.kind === 'weight' ||
    item.kind === 'bundle' ||
    item.tracks_serials === true ||
    (!size && catalog.variantsOf(item.id).length > 1) ||
    catalog.groupsOf(item.id).some((group) => minimumOf(group) > 0);
  return { kind: asks ? 'choose' : 'add', item, ...(size && { size }) };
}
