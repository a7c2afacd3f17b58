// The page of guests at a table, whose orders come onto its bill.
import './menu.js';
import { startOrders } from './basket.js';
import { button, newsCard } from './kit.js';
import { menu, text } from './phone.js';
import { close } from './sheet.js';

startOrders({
  placed:
    (_, { order_number }) =>
    () => {
      const number = `${text.number} ${order_number}`;
      const back = button({ className: 'main', onclick: close }, text.orderMore);
      return menu.paysFirst
        ? newsCard(text.payFirst, [text.madeThen, number], { 'data-state': 'unpaid' }, back)
        : newsCard(text.done, [number, text.onBill], {}, back);
    },
});
