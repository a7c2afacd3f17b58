/*
 * Chooses the ways through the till by the outlet's vertical: navigation entries, phone tabs and
 * the groups behind them. Cafes share one fixed kind, while for others shellKindFor builds one
 * whose three functions use the same words, so that a feature has one name throughout.
 */
import { jadwalNavShown, kelasNavShown, titipanNavName } from '@meradin/domain/outlet/serviceFeatures';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { Translate } from '../i18n/translate';
import { fnbGroups, type MoreGroup, shopGroups } from '../shell/phone/moreGroups';
import type { PhoneTab } from '../shell/phone/PhoneTabBar';
import { fnbTabs, shopTabs } from '../shell/phone/tabs';
import {
  type BoardWord,
  buildFnbNav,
  buildRetailNav,
  type FeatureWords,
  type FnbNavGates,
  type NavEntry,
} from '../shell/tablet/navEntries';

interface Waiting {
  newOrders: number;
  parked: number;
  /** Units whose time is up; null where there are neither units nor tables. */
  timeUp: number | null;
  boardWord: BoardWord;
  /** From marketplaces; null where no shop is connected to one. */
  online: number | null;
}

/** The ways through a till of one kind of business. */
interface ShellKind {
  nav: (gates: FnbNavGates, waiting: Waiting) => NavEntry[];
  tabs: (t: Translate, waiting: Waiting) => PhoneTab[];
  moreGroups: (t: Translate) => MoreGroup[];
}

const cafe: ShellKind = {
  nav: buildFnbNav,
  tabs: (t, { newOrders, timeUp, boardWord }) => fnbTabs(t, newOrders, timeUp, boardWord),
  moreGroups: fnbGroups,
};

export function shellKindFor(
  outlet: Pick<Outlet, 'vertical' | 'modules' | 'left_open' | 'business_type'> | undefined,
): ShellKind {
  // An outlet that isn't known yet is treated as a cafe, so callers always get a kind.
  if (!outlet || outlet.vertical === 'fnb') return cafe;
  const services = outlet.vertical === 'service';
  // 'kelas' is used only where classes are shown without the schedule; where both are, it is
  // 'booking'.
  const words: FeatureWords = {
    jadwal: kelasNavShown(outlet) && !jadwalNavShown(outlet) ? 'kelas' : 'booking',
    titipan: titipanNavName(outlet.business_type),
  };
  return {
    // These come after the gates, so they win over fields of the same name.
    nav: (gates, waiting) => buildRetailNav({ ...gates, services, words }, waiting),
    tabs: (t, { online }) => shopTabs(t, words, online),
    moreGroups: (t) => shopGroups(t, words, services),
  };
}
