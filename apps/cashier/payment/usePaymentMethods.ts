import { useEffect, useMemo, useState, useSyncExternalStore } from 'react';
import { useTillPairing } from '../api/outlet/useTillOutlet';
import {
  getCachedCustomPaymentMethodsSync,
  refreshCustomPaymentMethodsCache,
} from '../api/payment/customPaymentMethods';
import { getCachedPaymentMethodsSync, refreshPaymentMethodsCache } from '../api/payment/paymentMethods';
import {
  getCachedPaymentMethodsCatalogSync,
  subscribePaymentMethodsCatalog,
  watchPaymentMethodsCatalog,
} from '../api/payment/paymentMethodsCatalog';
import { useLocale, useT } from '../i18n/I18nProvider';
import { type AppLang, langToLocale } from '../i18n/lang';
import { type Translate, translate } from '../i18n/translate';
import { manualTenderTick } from './manualTick';
import {
  buildMethodGroupsFromConfig,
  fallbackMethodGroups,
  isUsable,
  offlineGroup,
  type PaymentMethodGroup,
} from './methodGroups';
import { pickMethodLabel } from './methodLabel';

const none: never[] = [];
const knownCatalog = () => getCachedPaymentMethodsCatalogSync() ?? none;

/** What only some bills can be paid by. */
export interface SpecialMethods {
  /** A code for the exact amount. */
  byCode?: boolean;
  /** Its money has come, whether the outlet still takes codes or not. */
  isPaidByCode?: boolean;
  /** Written down for a customer, who pays later. */
  onAccount?: boolean;
  /** Part of a sale, which uses the voucher up. */
  byVoucher?: boolean;
  /** The member at the counter has paid ahead. */
  fromBalance?: boolean;
  /** They have earned points that pay a part at least. */
  inPoints?: boolean;
  /** Nothing but these. */
  only?: readonly string[] | undefined;
  isOffline?: boolean;
}

/** What can be taken at the counter: cash, what the cashier confirms by hand, and what suits this bill. */
function isTaken(method: string, special: SpecialMethods): boolean {
  const { byCode = false, onAccount = false, byVoucher = false, only } = special;
  if (only && !only.includes(method)) return false;
  if (method === 'qris_dynamic') return byCode;
  if (method === 'tab') return onAccount;
  if (method === 'voucher') return byVoucher;
  return method === 'cash' || manualTenderTick(method) !== null;
}

export interface PaymentMethods {
  groups: PaymentMethodGroup[];
  /** An outlet's own method brings its name along. */
  labelOf: (method: string, ownName?: string) => string;
}

/** What the outlet takes, from the device's copy at once and from the server as soon as it answers. */
export function usePaymentMethods(wanted: SpecialMethods = {}): PaymentMethods {
  const { byCode, isPaidByCode, onAccount, byVoucher, fromBalance, inPoints, only, isOffline } = wanted;
  const outletId = useTillPairing()?.outletId;
  // Mostly the server answers what is known, and that redraws nothing.
  const [, showConfigs] = useState(() => outletId && getCachedPaymentMethodsSync(outletId));
  const [, showOwn] = useState(() => outletId && getCachedCustomPaymentMethodsSync(outletId));
  const t = useT();
  const locale = useLocale();

  useEffect(() => {
    if (!outletId) return;
    void refreshPaymentMethodsCache(outletId).then(() => showConfigs(getCachedPaymentMethodsSync(outletId)));
    void refreshCustomPaymentMethodsCache(outletId).then(() =>
      showOwn(getCachedCustomPaymentMethodsSync(outletId)),
    );
    return watchPaymentMethodsCatalog(() => {});
  }, [outletId]);

  const configs = (outletId && getCachedPaymentMethodsSync(outletId)) || none;
  const own = (outletId && getCachedCustomPaymentMethodsSync(outletId)) || none;
  const catalog = useSyncExternalStore(subscribePaymentMethodsCatalog, knownCatalog);
  // Callers write the list anew each time.
  const allowed = only?.join(' ');
  return useMemo(() => {
    const special = {
      byCode,
      isPaidByCode,
      onAccount,
      byVoucher,
      fromBalance,
      inPoints,
      isOffline,
      only: allowed?.split(' '),
    };
    return {
      groups: groupsTaken({ configs, catalog, own }, special, locale, t),
      labelOf: (method, ownName) => ownName ?? pickMethodLabel(method, { configs, catalog }, locale, t),
    };
  }, [
    configs,
    catalog,
    own,
    locale,
    t,
    byCode,
    isPaidByCode,
    onAccount,
    byVoucher,
    fromBalance,
    inPoints,
    allowed,
    isOffline,
  ]);
}

function groupsTaken(
  known: Parameters<typeof buildMethodGroupsFromConfig>[0],
  special: SpecialMethods,
  locale: string,
  t: Translate,
): PaymentMethodGroup[] {
  const groups = groupsTakenHere(buildMethodGroupsFromConfig(known, locale, t), special);
  const taken = groups.some(isUsable) ? groups : groupsTakenHere(fallbackMethodGroups(t), special);
  const saldo = { key: 'saldo', label: t('tx.method.saldo'), methods: ['stored_value'] };
  const points = { key: 'loyalty', label: t('tx.method.loyalty'), methods: ['loyalty_points'] };
  const code = { key: 'qris_dynamic', label: t('paymentMethod.qris_dynamic'), methods: ['qris_dynamic'] };
  const isCodeTaken = taken.some(({ methods, custom }) => !custom && methods.includes('qris_dynamic'));
  return taken.toSpliced(
    1,
    0,
    ...(special.fromBalance ? [special.isOffline ? offlineGroup(saldo) : saldo] : []),
    ...(special.inPoints ? [points] : []),
    ...(special.isPaidByCode && !isCodeTaken ? [code] : []),
  );
}

/** For guests who ask how they can pay, in their language. */
export function acceptedMethodNames(outletId: string, lang: AppLang): string[] {
  const known = {
    configs: getCachedPaymentMethodsSync(outletId) ?? none,
    own: getCachedCustomPaymentMethodsSync(outletId) ?? none,
    catalog: knownCatalog(),
  };
  const t: Translate = (key, params) => translate(key, lang, params);
  return groupsTaken(known, { byCode: true }, langToLocale(lang), t)
    .filter(isUsable)
    .map(({ label }) => label);
}

const groupsTakenHere = (groups: PaymentMethodGroup[], special: SpecialMethods): PaymentMethodGroup[] =>
  groups
    .map((group) => ({ ...group, methods: group.methods.filter((method) => isTaken(method, special)) }))
    .filter(({ methods }) => methods.length > 0)
    .map((group) => (special.isOffline ? offlineGroup(group) : group));
