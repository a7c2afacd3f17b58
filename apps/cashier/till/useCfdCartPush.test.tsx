import { waitFor } from '@testing-library/react';
import { expect, test } from 'vitest';
import { addLine, emptyCart } from '../cart/cart';
import { changeCart, swapCart } from '../cart/cartStore';
import { openShop } from '../session/shop.fixture';
import { renderInTill } from '../testing/renderInTill';
import { startTillServer } from '../testing/startTillServer';
import { useCfdCartPush } from './useCfdCartPush';

const server = await startTillServer();

function Till() {
  useCfdCartPush();
  return null;
}

test('the guest follows the order until it is done', async () => {
  const { shop } = await openShop(server);
  const display = shop.device('cfd');
  const lines = async () => {
    const { cart } = (await display.get('/v1/cfd/screen')).body;
    return cart?.lines.map(({ qty, name, amount }: Record<string, unknown>) => [qty, name, amount]);
  };
  swapCart(emptyCart);
  renderInTill(<Till />);
  const add = (name: string, price: number, qty: number) =>
    changeCart((cart) => addLine(cart, { name, price, qty }, name).cart);
  add('Latte', 28_000, 1);
  add('Bolu', 20_000, 0.25);
  await waitFor(async () =>
    expect(await lines()).toEqual([
      ['1', 'Latte', 28_000],
      ['0,25', 'Bolu', 5_000],
    ]),
  );
  swapCart(emptyCart);
  await waitFor(async () => expect(await lines()).toBeUndefined());
});
