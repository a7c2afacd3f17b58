import type {
  AdjustBalance,
  CashOutBalance,
  CorrectedBalance,
  NewTopUpCode,
  StoredValue,
  StoredValueSettings,
  VoidTopUp,
} from '@meradin/wire/customers/storedValue';
import type { QrisCharge } from '@meradin/wire/payment/qris';
import { apiFetch, apiSend } from '../http/client';
import { writeForMember } from './memberWrites';

const pathOf = (customerId: string) => `/v1/customers/${encodeURIComponent(customerId)}/stored-value`;

/** Only the server knows it: another till may have spent it this minute. */
export const getSaldo = (customerId: string): Promise<StoredValue> =>
  apiFetch<StoredValue>(pathOf(customerId));

export const putSaldoSettings = (settings: StoredValueSettings): Promise<StoredValueSettings> =>
  apiSend<StoredValueSettings>('PUT', '/v1/stored-value/settings', settings);

/** A code for exactly this amount. Once it is paid, the balance has it, whoever waits for it. */
export const createSaldoQris = (customerId: string, wanted: NewTopUpCode): Promise<QrisCharge> =>
  apiSend<QrisCharge>('POST', `${pathOf(customerId)}/qris`, wanted);

interface BalanceCorrection {
  customerId: string;
  outletId: string;
  amount: number;
  reason: string;
}

/** Below zero takes from the balance. `approval` is the token of a manager who agreed. */
export const adjustSaldo = (
  { customerId, outletId, amount, reason }: BalanceCorrection,
  approval: string | undefined,
): Promise<CorrectedBalance> => {
  const direction = amount < 0 ? '-' : '+';
  const body = { outlet_id: outletId, direction, amount_minor: Math.abs(amount), reason } satisfies Omit<
    AdjustBalance,
    'client_event_id'
  >;
  return writeForMember({ customerId, action: 'stored-value/adjust', body, amount }, approval);
};

/** Pays money back that a member had paid in. */
export const cashOutSaldo = (
  { customerId, outletId, amount, reason }: BalanceCorrection,
  approval: string | undefined,
): Promise<CorrectedBalance> => {
  const body = { outlet_id: outletId, amount_minor: amount, reason } satisfies Omit<
    CashOutBalance,
    'client_event_id'
  >;
  return writeForMember({ customerId, action: 'stored-value/cash-out', body, amount: -amount }, approval);
};

/** Takes back the latest top-up. */
export const voidSaldoTopUp = (
  { customerId, outletId, txId, amount, reason }: BalanceCorrection & { txId: string },
  approval: string | undefined,
): Promise<CorrectedBalance> => {
  const body = { outlet_id: outletId, tx_id: txId, reason } satisfies Omit<VoidTopUp, 'client_event_id'>;
  return writeForMember({ customerId, action: 'stored-value/void', body, amount: -amount }, approval);
};
