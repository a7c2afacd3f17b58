import type { ItemUsage } from '@meradin/wire/catalog/itemWrites';
import type { Translate } from '../../i18n/translate';

const MOST = 3;
const MANY = 1_000;

/** What would miss the item: "3 penjualan, 1 paket". */
export function inUseReasons(usage: ItemUsage, t: Translate): string {
  const { sales = 0, recipes = 0, pakets = 0, promos = 0, rentals = 0 } = usage;
  const {
    stamp_cards = 0,
    memberships = 0,
    sessions = 0,
    classes = 0,
    commissions = 0,
    bookings = 0,
  } = usage;
  const reasons = [
    sales > 0 &&
      (sales < MANY ? t('itemRemoval.reason.sales', { n: sales }) : t('itemRemoval.reason.salesMany')),
    usage.stock && t('itemRemoval.reason.stock'),
    usage.purchases && t('itemRemoval.reason.purchases'),
    recipes > 0 && t('itemRemoval.reason.recipes', { n: recipes }),
    pakets > 0 && t('itemRemoval.reason.pakets', { n: pakets }),
    promos > 0 && t('itemRemoval.reason.promos'),
    rentals > 0 && t('itemRemoval.reason.rentals'),
    stamp_cards > 0 && t('itemRemoval.reason.stamp'),
    memberships > 0 && t('itemRemoval.reason.memberships'),
    sessions > 0 && t('itemRemoval.reason.sessions'),
    classes > 0 && t('itemRemoval.reason.classes'),
    commissions > 0 && t('itemRemoval.reason.commissions'),
    bookings > 0 && t('itemRemoval.reason.bookings'),
  ];
  return reasons.filter(Boolean).slice(0, MOST).join(', ');
}

/** A count alone may go with the item. */
export const staysForever = ({ stock: _, ...usage }: ItemUsage): boolean =>
  Object.values(usage).some(Boolean);
