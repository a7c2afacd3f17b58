/*
 * Gathers what the settings search reads its values from into one memoized object, or null while
 * there is no outlet. The object keeps its identity until one of its sources changes, and the
 * search builds its entries anew only then.
 */
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useMemo } from 'react';
import { useOutletAsSet } from '../../../api/outlet/useTillOutlet';
import { useTillTenant } from '../../../api/outlet/useTillTenant';
import { getCachedPaymentMethodsCatalogSync } from '../../../api/payment/paymentMethodsCatalog';
import { getOfficialName, type ReceiptConfig } from '../../../api/payment/receiptConfig';
import { useMethodsOf } from '../../../api/payment/useMethodsOf';
import type { MeAccessTenant } from '../../../api/session/me';
import { useLocale, useT } from '../../../i18n/I18nProvider';
import type { AppLocale } from '../../../i18n/lang';
import type { Translate } from '../../../i18n/translate';
import { listedMethodLabel } from '../../../payment/methodLabel';
import { useReceiptConfig } from '../../../payment/useReceiptConfig';

/** What settings are read from, as they are now. */
export interface SettingFacts {
  t: Translate;
  locale: AppLocale;
  outlet: Outlet;
  tenant: MeAccessTenant | undefined;
  receipt: ReceiptConfig;
  official: ReturnType<typeof getOfficialName>;
  /** What the ways to pay that are on are called, in the order of the payment sheet. */
  methods: readonly string[];
}

/**
 * One shared array, because a fresh [] on each render would change the dependencies below and
 * defeat the memo.
 */
const none: never[] = [];

export function useSettingFacts(): SettingFacts | null {
  const t = useT();
  const locale = useLocale();
  const outlet = useOutletAsSet();
  const tenant = useTillTenant();
  const receipt = useReceiptConfig();
  // Hooks must run on every render, so this one is called even before there is an outlet, with an
  // empty id.
  const configs = useMethodsOf(outlet?.id ?? '') ?? none;
  return useMemo(() => {
    if (!outlet) return null;
    // Filtering first also makes a copy, so the sort leaves the shared configs in their order.
    // With orders 3 (on), 1 (off) and 2 (on), the labels come out as 2, 3.
    const methods = configs
      .filter(({ enabled }) => enabled)
      .sort((a, b) => a.display_order - b.display_order)
      .map(({ method }) =>
        listedMethodLabel(
          method,
          { configs, catalog: getCachedPaymentMethodsCatalogSync() ?? none },
          locale,
          t,
        ),
      );
    // It comes with what receipts say.
    const official = getOfficialName();
    return { t, locale, outlet, tenant, receipt, official, methods };
  }, [t, locale, outlet, tenant, receipt, configs]);
}
