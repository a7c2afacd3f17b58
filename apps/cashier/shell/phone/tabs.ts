import type { Translate } from '../../i18n/translate';
import type { PhoneTab } from './PhoneTabBar';

/** Of cafés and restaurants. Who has tables or rents by the hour lives on their board; `timeUp` is null elsewhere. */
export const fnbTabs = (t: Translate, newOrders = 0, timeUp: number | null = null): PhoneTab[] => [
  { id: 'kasir', label: t('phone.tab.kasir'), icon: 'kasir' },
  ...(timeUp === null
    ? []
    : [
        {
          id: 'meja',
          label: t('phone.more.meja.label'),
          icon: 'meja',
          badge: timeUp,
          badgeLabel: t('phone.tab.timeUpTpl', { n: timeUp }),
        },
      ]),
  {
    id: 'pesanan-aktif',
    label: t('phone.tab.pesanan'),
    icon: 'pesanan',
    badge: newOrders,
    badgeLabel: t('phone.tab.newOrdersTpl', { n: newOrders }),
  },
  { id: 'stok', label: t('phone.tab.stok'), icon: 'stok' },
  ...(timeUp === null ? [{ id: 'dasbor', label: t('phone.tab.dasbor'), icon: 'chart' }] : []),
];

/** Of shops, where nobody waits for an order; `online` are those of marketplaces, null without a shop on one. */
export const shopTabs = (t: Translate, online: number | null = null): PhoneTab[] => [
  { id: 'kasir', label: t('phone.tab.kasir'), icon: 'kasir' },
  ...(online === null
    ? []
    : [
        {
          id: 'online',
          label: t('mkord.till.tab'),
          icon: 'truck',
          badge: online,
          badgeLabel: t('mkord.till.badge', { n: online }),
        },
      ]),
  { id: 'stok', label: t('phone.tab.stok'), icon: 'stok' },
  { id: 'dasbor', label: t('phone.tab.dasbor'), icon: 'chart' },
];
