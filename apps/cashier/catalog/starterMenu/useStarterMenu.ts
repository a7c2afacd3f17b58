import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useMemo, useState } from 'react';
import { seedMenuPack } from '../../api/catalog/starterMenu';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { useAttempt } from '../../kit/load/useAttempt';
import { useToast } from '../../kit/toast/useToast';
import { useStore } from '../../platform/createStore';
import { catalogLists, refreshCatalog, reloadCatalog } from '../catalogStore';
import { useSoldSoFar } from '../editor/outlets/useSoldSoFar';
import { itemWritten } from '../visibilitySignal';
import { ownPack, packsFor, usePacks } from './businessPacks';
import { dishesOfShop } from './madeToOrder';
import { changePriceOnMenu, followPrices, itemsByName, priceOnMenu } from './menuPrices';
import type { BusinessPack, PackItem } from './packs/packParts';
import { firstPick, keyOfItem, type StarterPick, seedRequests, setPickPrice } from './starterPick';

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
  const { vertical, business_type } = outlet;
  const all = usePacks();
  const [packs, usual] = useMemo(() => {
    const dishes = vertical === 'retail' ? dishesOfShop(all, business_type, t) : undefined;
    const near = packsFor(all, business_type, vertical);
    return dishes ? [[dishes, ...near], dishes] : [near, ownPack(near, business_type)];
  }, [all, business_type, vertical, t]);
  const [chosen, setChosen] = useState<{ type: string | undefined; pack: BusinessPack } | null>(null);
  // Where nobody has written a list for such a place, none is shown before the owner wants one.
  const pack = packs.find((each) => chosen?.type === business_type && each === chosen?.pack) ?? usual;

  const lists = useStore(catalogLists);
  // biome-ignore lint/correctness/useExhaustiveDependencies: it reads the lists
  const there = useMemo(itemsByName, [lists]);
  const isThere = (item: PackItem) => there.has(keyOfItem(item));

  /** What the owner has ticked for this type. Another one begins anew, but for what the owner has written. */
  const [picked, setPicked] = useState<{ type: string | undefined; pick: StarterPick } | null>(null);
  const isNew = lists !== null && there.size === 0;
  const asTicked = (now: typeof picked): StarterPick => {
    if (now?.type === business_type && now) return now.pick;
    const written = [...(now?.pick ?? [])].filter(([{ category }]) => !category);
    return new Map([...(isNew ? firstPick(usual, outlet) : []), ...written]);
  };
  const ticked = asTicked(picked);
  const setPick = (change: (now: StarterPick) => StarterPick) =>
    setPicked((now) => ({ type: business_type, pick: change(asTicked(now)) }));
  /** Without what the menu has by now. */
  const pick: StarterPick = new Map([...ticked].filter(([item]) => !isThere(item)));
  /** Two lists may have the same drink. */
  const names = new Set([...pick.keys()].map(keyOfItem));

  const [own, setOwn] = useState<OwnItem>({ name: '' });
  const { busy, problem, attempt } = useAttempt();
  const soldSoFar = useSoldSoFar();

  /** What was typed isn't there without its price. True when that is asked now, once. */
  const asksOwnPrice = (): boolean => {
    if (own.name.trim() === '' || own.price === 'put off') return false;
    setOwn({ ...own, price: 'asked' });
    return true;
  };
  /** What the server took before a failure isn't made twice by the next press. */
  const addPicked = () =>
    attempt(async () => {
      // What is ticked by itself counts only while the menu is empty.
      setPick((now) => now);
      try {
        const requests = seedRequests(packs, pick, outlet);
        let skipped = 0;
        for (const request of requests) skipped += (await seedMenuPack(request)).skipped_count;
        if (skipped > 0) {
          itemWritten();
          await refreshCatalog();
          await followPrices(requests, names);
        }
      } finally {
        itemWritten();
        // Whoever reads that they were added sees them.
        await reloadCatalog();
      }
      const added = t(shopKey(vertical, 'starterMenu.addedTpl'), { count: names.size });
      const menu = itemsByName();
      const places = [...names].map((name) => soldSoFar(menu.get(name))).find(Boolean);
      if (places) toast.show(`${added}\n${places}`, { tone: 'success', kind: 'mustAct', wrap: true });
      else toast.show(added, { tone: 'success' });
    });

  return {
    outlet,
    itemCount: there.size,
    addedCount: names.size,
    packs,
    pack,
    choosePack: (next: BusinessPack) => setChosen({ type: business_type, pack: next }),
    pick,
    setPick,
    /** What the owner has written, on the menu or not yet. */
    written: [...ticked.keys()].filter(({ category }) => !category),
    isThere,
    /** What it costs by now; undefined where only the menu itself can say it. */
    priceOf(item: PackItem): number | undefined {
      const known = there.get(keyOfItem(item));
      return known ? priceOnMenu(known, item) : (pick.get(item) ?? item.price);
    },
    /** Of what stands on the menu it counts at once. */
    async changePrice(item: PackItem, price: number): Promise<void> {
      const known = there.get(keyOfItem(item));
      if (!known) return setPick((now) => setPickPrice(now, item, price));
      await changePriceOnMenu(known.id, item, price);
      itemWritten();
      await reloadCatalog();
    },
    /** Before going on. True once the menu has all that was ticked or typed. */
    add: async (): Promise<boolean> => !asksOwnPrice() && (pick.size === 0 || (await addPicked())),
    busy,
    error: problem,
    own,
    setOwn,
  };
}
