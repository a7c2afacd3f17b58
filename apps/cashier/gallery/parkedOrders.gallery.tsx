/*
 * Shows the parked orders sheet, already open, once with two sample orders and once with an empty
 * list. Its handlers do nothing, so restoring or discarding leaves the samples as they are.
 */
import { emptyCart } from '../cart/cart';
import { ParkedOrdersSheet } from '../submit/ParkedOrdersSheet';
import type { ParkedOrder } from '../submit/parkedOrders';
import type { GalleryPage } from './pages';

const nothing = () => {};
/**
 * Takes these four fields out so that the spread of `empty` gives each parked order just the
 * remaining cart defaults.
 */
const { baseline, epoch, orderId, orderNumber, ...empty } = emptyCart;
const line = (id: string, name: string, qty: number) => ({ id, name, qty, price: 28_000 });
const parked: ParkedOrder[] = [
  {
    ...empty,
    id: '1',
    parkedAt: Date.now() - 600_000,
    order: [line('1', 'Kafe Latte', 2), line('2', 'Croissant', 1), line('3', 'Teh Melati', 1)],
    table: { id: '5', code: '5' },
    guests: 3,
  },
  {
    ...empty,
    id: '2',
    parkedAt: Date.now(),
    order: [line('1', 'Es Kopi Susu', 1)],
    orderType: 'takeaway',
  },
];

const sheet = (entries: readonly ParkedOrder[]) => (
  <ParkedOrdersSheet open parked={entries} onClose={nothing} onRestore={nothing} onDiscard={nothing} />
);

export const pages: GalleryPage[] = [
  { title: 'Parked orders', render: () => sheet(parked) },
  { title: 'Parked orders: none', render: () => sheet([]) },
];
