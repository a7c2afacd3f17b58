/*
 * Gathers what a business allows its members in money matters from three separate requests, and
 * saves the one limit that is kept on the tenant. The other two parts are only read here.
 */
import type { LoyaltyProgram } from '@meradin/wire/customers/points';
import type { StoredValueSettings } from '@meradin/wire/customers/storedValue';
import type { Tenant, TenantChange } from '@meradin/wire/outlet/tenant';
import { apiFetch, apiSend } from '../http/client';
import { keepTenant } from '../payment/receiptConfig';
import { fetchLoyaltyProgramForSettings } from './loyalty';

/** What a business lets its members do with money. */
export interface MemberLimits {
  saldo: StoredValueSettings;
  /** 0 for no limit. */
  debtCeiling: number;
  /** Null until there is one. */
  program: LoyaltyProgram | null;
}

const ceilingOf = ({ member_debt_ceiling_minor = 0 }: Tenant) => member_debt_ceiling_minor;

export async function fetchMemberLimits(): Promise<MemberLimits> {
  // All three are asked at once, and one failure rejects the whole, so nobody gets half of the
  // limits.
  const [saldo, tenant, program] = await Promise.all([
    apiFetch<StoredValueSettings>('/v1/stored-value/settings'),
    apiFetch<Tenant>('/v1/tenant'),
    fetchLoyaltyProgramForSettings(),
  ]);
  return { saldo, debtCeiling: ceilingOf(tenant), program };
}

export async function saveDebtCeiling(member_debt_ceiling_minor: number): Promise<number> {
  const change: TenantChange = { member_debt_ceiling_minor };
  const saved = await apiSend<Tenant>('PATCH', '/v1/tenant', change);
  await keepTenant(saved);
  // The ceiling comes from the server's answer, not from the argument, and is 0 when the answer
  // has none.
  return ceilingOf(saved);
}
