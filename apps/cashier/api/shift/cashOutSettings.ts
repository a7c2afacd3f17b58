import type { CashOutSettings as WireSettings } from '@meradin/wire/outlet/outlets';
import { createScopedFileCache } from '../cache/fileCache';
import { apiFetch } from '../http/client';

/** How cash leaves the outlet's drawer. */
export interface CashOutSettings {
  /** Only with a word on what it was for. */
  categoryRequired: boolean;
  /** Costs below it need no manager; 0 for none. */
  pinThresholdMinor: number;
  /** Missing in what was kept before it was known: then it does. */
  showsDues?: boolean;
}

export const CASH_OUT_SETTINGS_UNKNOWN: CashOutSettings = { categoryRequired: false, pinThresholdMinor: 0 };

const cache = createScopedFileCache<CashOutSettings>({
  name: 'cash-out-settings',
  field: 'settings',
  scopeKey: 'outletId',
  isPayload: (value): value is CashOutSettings => typeof value === 'object' && value !== null,
});

export const getCachedCashOutSettings = cache.peek;
export const loadCachedCashOutSettings = cache.load;
export const subscribeCashOutSettings = cache.subscribe;

export const refreshCashOutSettingsCache = (outletId: string): Promise<void> =>
  cache.refresh(outletId, async () => {
    const path = `/v1/outlets/${encodeURIComponent(outletId)}/cash-out-settings`;
    const settings = await apiFetch<WireSettings>(path);
    return {
      categoryRequired: settings.cash_out_category_required === true,
      pinThresholdMinor: Math.max(0, Number(settings.pay_out_pin_threshold_minor) || 0),
      showsDues: settings.show_recurring_on_till !== false,
    };
  });
