import type { CartLine } from './cartLine';

let made = 0;

/** An open item at Rp 28.000, unless said otherwise. */
export const aCartLine = (more: Partial<CartLine> = {}): CartLine => ({
  id: `line-${++made}`,
  name: 'Latte',
  qty: 1,
  price: 28_000,
  isOpenItem: true,
  openTaxable: true,
  ...more,
});
