// The menu itself: a press on a dish opens it.
import { openBasket } from './basket.js';
import { dishView } from './dish.js';
import { KEPT_MS, order } from './order.js';
import { menu } from './phone.js';
import { open, view } from './sheet.js';

document.querySelector('main').addEventListener('click', ({ target }) => {
  const dish = menu.dishes.find(({ id }) => id === target.closest('[data-dish]')?.dataset.dish);
  if (!dish) return;
  // First the order that may have arrived, then another one.
  if (order.isSent) openBasket();
  else open(dishView(dish));
});

const openedAt = Date.now();
/** One shift may just be following another: whoever waits at a table can order as soon as it runs. */
const isWaiting = !menu.isServing && !menu.pickup;
const canReload = () => !document.hidden && navigator.onLine;
// Whoever comes back with the page still open reads today's menu, not yesterday's, and learns that orders are taken.
document.addEventListener('visibilitychange', () => {
  const isOld = isWaiting || Date.now() - openedAt > KEPT_MS;
  if (isOld && canReload()) location.reload();
});
if (isWaiting) setInterval(() => view === null && canReload() && location.reload(), 60_000);
