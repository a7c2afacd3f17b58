/*
 * Turns the ids of tables, items and people into names, from the catalog, the cached tables and
 * the staff cache. One effect asks for tables and staff at mount, and the lookups are rebuilt when
 * a source or the locale changes, so names can fill in after the first render. An id that isn't
 * found gives null.
 */
import { pickLocalized } from '@meradin/domain/catalog/localizedName';
import { useEffect, useMemo, useState } from 'react';
import { getPairing } from '../api/device/pairing';
import { loadCachedTables } from '../api/tables/tables';
import { hydrateStaffCache, useCachedStaff } from '../api/team/staff';
import { useCatalog } from '../catalog/useCatalog';
import { useLocale } from '../i18n/I18nProvider';
import type { EntryLook } from './entryFacts';

/** Names for tables, items and people, from what the device knows without asking. */
export function useEntryLook(): EntryLook {
  const { knownItemsById } = useCatalog();
  const locale = useLocale();
  const staff = useCachedStaff();
  const [tableCodes, setTableCodes] = useState<ReadonlyMap<string, string>>(new Map());

  useEffect(() => {
    let isGone = false;
    const outletId = getPairing()?.outletId;
    // A cache that fails to load is no error here: its names just stay null.
    hydrateStaffCache().catch(() => undefined);
    if (outletId) {
      loadCachedTables(outletId).then(
        (tables) => !isGone && tables && setTableCodes(new Map(tables.map(({ id, code }) => [id, code]))),
        () => undefined,
      );
    }
    return () => {
      isGone = true;
    };
  }, []);

  return useMemo(() => {
    const people = new Map(staff?.map(({ id, displayName }) => [id, displayName]));
    return {
      tableCode: (id) => tableCodes.get(id) ?? null,
      // A missing item or name comes out as an empty string, which || turns into null, so callers
      // have one sign for "no name".
      itemName: (id) => pickLocalized(knownItemsById.get(id)?.name_localized, locale, '') || null,
      staffName: (id) => people.get(id) ?? null,
    };
  }, [knownItemsById, locale, staff, tableCodes]);
}
