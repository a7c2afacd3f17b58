import type { Translate } from '../../i18n/translate';
import type { BoardWord, FeatureWords } from '../tablet/navEntries';
import type { PhoneTab } from './PhoneTabBar';

const first = (t: Translate): PhoneTab => ({ id: 'kasir', label: t('phone.tab.kasir'), icon: 'kasir' });
const last = (t: Translate): PhoneTab[] => [
  { id: 'stok', label: t('phone.tab.stok'), icon: 'stok' },
  { id: 'dasbor', label: t('phone.tab.dasbor'), icon: 'chart' },
];

/** Of cafés and restaurants. Who has tables or rents by the hour lives on their board; `timeUp` is null elsewhere. */
export const fnbTabs = (
  t: Translate,
  newOrders = 0,
  timeUp: number | null = null,
  boardWord: BoardWord = 'meja',
): PhoneTab[] => [
  first(t),
  ...(timeUp === null
    ? []
    : [
        {
          id: 'meja',
          label: t(`sidebar.${boardWord}`),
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
  ...last(t),
];

/** Of shops and services; `online` are orders of marketplaces, null without a shop on one. */
export const shopTabs = (t: Translate, words: FeatureWords, online: number | null = null): PhoneTab[] => [
  first(t),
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
  { id: 'checkin', label: t('retail.sidebar.navCheckin'), icon: 'scan' },
  { id: 'jadwal', label: t(`retail.sidebar.jadwal.${words.jadwal}`), icon: 'calendar' },
  { id: 'titipan', label: t(`retail.sidebar.titipan.${words.titipan}`), icon: 'bag' },
  { id: 'preorder', label: t('retail.sidebar.navPreorder'), icon: 'calendar' },
  ...last(t),
];

/** Beside the one that leads to all else. */
const MOST = 4;

/** Stock gives way first; those who may not see the takings have room for it. */
export const fittingTabs = (tabs: readonly PhoneTab[]): readonly PhoneTab[] =>
  tabs.length > MOST ? tabs.filter(({ id }) => id !== 'stok').slice(0, MOST) : tabs;
