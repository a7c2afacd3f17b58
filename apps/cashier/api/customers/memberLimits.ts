import type { StoredValueSettings } from '@meradin/wire/customers/storedValue';
import type { Tenant, TenantChange } from '@meradin/wire/outlet/tenant';
import { apiFetch, apiSend } from '../http/client';

/** What a business lets its members do with money. */
export interface MemberLimits {
  saldo: StoredValueSettings;
  /** 0 for no limit. */
  debtCeiling: number;
}

const ceilingOf = ({ member_debt_ceiling_minor = 0 }: Tenant) => member_debt_ceiling_minor;

export async function fetchMemberLimits(): Promise<MemberLimits> {
  const [saldo, tenant] = await Promise.all([
    apiFetch<StoredValueSettings>('/v1/stored-value/settings'),
    apiFetch<Tenant>('/v1/tenant'),
  ]);
  return { saldo, debtCeiling: ceilingOf(tenant) };
}

export async function saveDebtCeiling(member_debt_ceiling_minor: number): Promise<number> {
  const change: TenantChange = { member_debt_ceiling_minor };
  return ceilingOf(await apiSend<Tenant>('PATCH', '/v1/tenant', change));
}
