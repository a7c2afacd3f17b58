import type { CommissionSettingsRow } from './commissionRules.ts';

/** Settings for tests: 10 % on services, nothing on goods or for assistants. */
export const theSettings = (settings: Partial<CommissionSettingsRow> = {}): CommissionSettingsRow => ({
  seq: 1,
  effective_from: '2025-01-01',
  base: 'before_discount',
  default_kind: 'percent',
  default_value: 1_000,
  asisten_kind: 'none',
  asisten_value: 0,
  asisten_source: 'shop',
  goods_kind: 'none',
  goods_value: 0,
  ...settings,
});
