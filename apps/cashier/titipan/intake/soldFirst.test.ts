/*
 * Drives sellFirst and takeInAfter through the cart store and the parked orders, and pins down
 * what whyAtOnce and isSoldAtOnce decide. The first test taps random classes one by one, plays the
 * till after each tap, then pays and takes in, and compares the lines before and after. The other
 * two check single choices: a line with a paketUse, and two catalog items of the same kind.
 */
import type { CatalogItem } from '@meradin/wire/catalog/items';
import fc from 'fast-check';
import { expect, test } from 'vitest';
import { changeCart, getCart, swapCart } from '../../cart/cartStore';
import { buildCatalogMaps } from '../../catalog/catalogMaps';
import { catalogLoad } from '../../catalog/catalogStore';
import { projectCatalog } from '../../catalog/projectCatalog';
import { aCartLine } from '../../order/cartLine.fixture';
import { clearParkedOrders, loadParkedOrders } from '../../submit/parkedOrders';
import { aMenuItem } from '../../till/menuItem.fixture';
import { isSoldAtOnce, newDropOff, whyAtOnce } from './dropOff';
import { sellFirst, takeInAfter } from './soldFirst';

const customer = { id: 'tuti', name: 'Bu Tuti' };

test('whatever is tapped in whatever order, packages are sold, and what was brought stays under its nota', () => {
  const classes = fc.array(fc.constantFrom('service', 'goods', 'paket', 'member'), { minLength: 1 });
  fc.assert(
    fc.property(classes, (tapped) => {
      clearParkedOrders('outlet');
      const dropOff = newDropOff();
      swapCart({ dropOff });
      for (const cls of tapped) {
        changeCart((cart) => ({ ...cart, order: [...cart.order, aCartLine({ cls })] }));
        sellFirst('outlet');
        // As the till does with an order that is sold at once.
        if (whyAtOnce(getCart()))
          changeCart((cart) => ({ ...cart, dropOff: null, leftDropOff: cart.dropOff ?? cart.leftDropOff }));
      }
      // The epoch is read before the swap further down, because takeInAfter brings back only what
      // was put aside for the very cart that was paid.
      const { order: sold, epoch } = getCart();
      const isWork = (cls?: string) => cls === 'service';
      // A service and a paket split into two orders. With services alone nothing is sold at once,
      // and without a service nothing has to wait, so then the cart must still hold every tapped
      // line.
      if (sold.some(isSoldAtOnce) && tapped.some(isWork)) {
        expect(sold.some(({ cls }) => isWork(cls))).toBe(false);
        swapCart({});
        takeInAfter('outlet', { epoch, customer });
        expect(getCart()).toMatchObject({ dropOff: { id: dropOff.id }, customer });
        // Sorted, because the split changes the order of the lines; a lost or doubled line still
        // shows.
        expect([...sold, ...getCart().order].map(({ cls }) => cls).sort()).toEqual([...tapped].sort());
      } else expect(sold).toHaveLength(tapped.length);
      // Each later tap of work parks a new copy of the waiting things, so the copy before it has
      // to be gone too.
      expect(loadParkedOrders('outlet')).toEqual([]);
    }),
  );
});

test('a session that was paid ahead is used by what stays here, and not sold', () => {
  const paketUse = { contentItemId: 'wash', lotId: 'five' } as never;
  const cart = { order: [aCartLine({ cls: 'service', paketUse })], bookingId: null, paidToDate: 0 };
  expect(whyAtOnce(cart)).toBeNull();
});

test('a set of things that are washed stays here, also one from when sets were called packages', () => {
  const rules = { use_scope: 'any_outlet', transfer: 'none', refund: 'none' } as const;
  // Both have the kind paket; only the second has a paket part with contents and rules, and that
  // is what makes it sold at once.
  const wedding = aMenuItem('Paket Pesta', 70_000, { kind: 'paket' });
  const washes = aMenuItem('5 Cuci Sepatu', 180_000, { kind: 'paket', paket: { contents: [], rules } });
  const data = projectCatalog(buildCatalogMaps([wedding, washes], []), 'id-ID');
  catalogLoad.set({ status: 'ok', data });
  const isSold = ({ id: itemId }: CatalogItem) => isSoldAtOnce(aCartLine({ cls: 'paket', itemId }));
  expect([wedding, washes].map(isSold)).toEqual([false, true]);
});
