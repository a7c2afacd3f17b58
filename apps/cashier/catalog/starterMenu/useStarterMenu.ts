import { nameKey } from '@meradin/domain/catalog/nameKey';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useMemo, useState } from 'react';
import { seedMenuPack } from '../../api/catalog/starterMenu';
import { translateApiError } from '../../api/http/translateApiError';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useToast } from '../../kit/toast/useToast';
import { useStore } from '../../platform/createStore';
import { catalogLists, reloadCatalog } from '../catalogStore';
import { itemWritten } from '../visibilitySignal';
import { packsFor } from './businessPacks';
import type { BusinessPack, PackItem } from './packParts';
import { addedCount, packItemGroups, pickAll, type StarterPick, seedRequests } from './starterPick';

/** What no list has, while it is typed. */
interface OwnItem {
  name: string;
  price?: 'asked' | 'put off';
}

export type StarterMenu = ReturnType<typeof useStarterMenu>;

/** What an owner ticks in the lists of such places, until all of it stands on the menu. */
export function useStarterMenu(outlet: Outlet) {
  const t = useT();
  const toast = useToast();
  const { vertical, business_type, modules = [] } = outlet;
  const withPackages = modules.includes('paket_sesi');
  const packs = packsFor(business_type, vertical);
  const [chosenPack, setPack] = useState<BusinessPack | null>(null);
  const pack = packs.find((each) => each === chosenPack) ?? packs[0];
  const items = useStore(catalogLists)?.items;
  const itemCount = items?.filter(({ archived_at }) => !archived_at).length ?? 0;
  const isNew = itemCount === 0;
  const [startsEmpty] = useState(isNew);
  /** Null until the owner has ticked something: then each list begins with a pick of its own. */
  const [ownPick, setOwnPick] = useState<StarterPick | null>(null);
  const firstOfPack = useMemo(
    () => (startsEmpty && pack ? firstPick(pack, withPackages) : new Map()),
    [startsEmpty, pack, withPackages],
  );
  const pick: StarterPick = ownPick ?? firstOfPack;
  const setPick = (change: (now: StarterPick) => StarterPick) =>
    setOwnPick((now) => change(now ?? firstOfPack));
  const [own, setOwn] = useState<OwnItem>({ name: '' });
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);

  const taken = new Set(
    (items ?? []).flatMap((item) => (item.archived_at ? [] : nameKey(item.name_localized['id-ID']))),
  );
  const isThere = ({ name }: PackItem) => taken.has(nameKey(name[0]));

  /** True once the server has them all. What it took before a failure isn't made twice by the next press. */
  const add = useOneAtATime(async (): Promise<boolean> => {
    setBusy(true);
    setError(null);
    let count = 0;
    try {
      for (const request of seedRequests(pick, outlet)) {
        const { created_count } = await seedMenuPack(request);
        count += created_count;
      }
      toast.show(t(shopKey(vertical, 'starterMenu.addedTpl'), { count }), { tone: 'success' });
      return true;
    } catch (failure) {
      setError(translateApiError(failure, t));
      return false;
    } finally {
      itemWritten();
      // Whoever reads that they were added sees them.
      await reloadCatalog();
      setBusy(false);
    }
  });

  return {
    vertical,
    itemCount,
    addedCount: addedCount(pick, taken),
    hasItems: !isNew,
    withPackages,
    packs,
    pack,
    choosePack: setPack,
    pick,
    setPick,
    isThere,
    add,
    busy,
    error,
    own,
    setOwn,
    /** Before going on: what was typed isn't there without its price. True when that is asked now, once. */
    asksOwnPrice: (): boolean => {
      if (own.name.trim() === '' || own.price === 'put off') return false;
      setOwn({ ...own, price: 'asked' });
      return true;
    },
  };
}

/** Kitchens begin with their first section, everybody else sells all of it. */
function firstPick(pack: BusinessPack, withPackages: boolean): StarterPick {
  const groups = packItemGroups(pack, { withPackages });
  const first = pack.vertical === 'fnb' ? groups.slice(0, 1) : groups;
  return pickAll(
    new Map(),
    first.flatMap(({ items }) => items),
  );
}
