import { moduleState } from '@meradin/domain/outlet/moduleState';
import { matchVertical } from '@meradin/domain/outlet/vertical';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Translate } from '../i18n/translate';
import { fnbGroups, type MoreGroup, retailGroups, serviceGroups } from '../shell/phone/moreGroups';
import type { PhoneTab } from '../shell/phone/PhoneTabBar';
import { fnbTabs, shopTabs } from '../shell/phone/tabs';
import { buildFnbNav, buildRetailNav, type FnbNavGates, type NavEntry } from '../shell/tablet/navEntries';

interface Waiting {
  newOrders: number;
  parked: number;
  /** Units whose time is up; null where there are neither units nor tables. */
  timeUp: number | null;
  /** From marketplaces; null where no shop is connected to one. */
  online: number | null;
}

/** The ways through a till of one kind of business. */
interface ShellKind {
  nav: (gates: FnbNavGates, waiting: Waiting) => NavEntry[];
  tabs: (t: Translate, waiting: Waiting) => PhoneTab[];
  moreGroups: (t: Translate, waiting: Waiting) => MoreGroup[];
}

const cafe: ShellKind = {
  nav: buildFnbNav,
  tabs: (t, { newOrders, timeUp }) => fnbTabs(t, newOrders, timeUp),
  moreGroups: (t, { timeUp }) => fnbGroups(t, timeUp !== null),
};

export function shellKindFor(outlet: Pick<Outlet, 'vertical' | 'modules'> | undefined): ShellKind {
  const preorder = moduleState(outlet, 'pre_order') === 'on';
  const shop: ShellKind = {
    nav: (gates, waiting) => buildRetailNav({ ...gates, preorder }, waiting),
    tabs: (t, { online }) => shopTabs(t, online),
    moreGroups: (t) => retailGroups(t, preorder),
  };
  return matchVertical(outlet?.vertical ?? 'fnb', {
    fnb: cafe,
    retail: shop,
    service: {
      ...shop,
      nav: (gates, waiting) => buildRetailNav({ ...gates, preorder, services: true }, waiting),
      moreGroups: (t) => serviceGroups(t),
    },
  });
}
