/*
 * Gathers a customer's saldo and points into the shape that the payment sheet takes. A part is
 * undefined when it can't be offered, and readSaldo is passed on so that the caller can have the
 * balance read again.
 */
import type { PaymentSheetProps } from '../payment/PaymentSheet';
import { useLoyaltyProgram, useMemberPoints } from './points/usePoints';
import { useSaldo } from './saldo/useSaldo';

/** What a member can pay with beside money: what they have paid ahead, and what they have earned. */
export function useMemberMoney(
  customer: { id: string; name: string } | null | undefined,
): Pick<PaymentSheetProps, 'saldo' | 'points'> & { readSaldo: () => Promise<void> } {
  // Hooks must run on every render, so they are called without a customer too, with an undefined
  // id.
  const { saldo, read: readSaldo } = useSaldo(customer?.id);
  const program = useLoyaltyProgram();
  const points = useMemberPoints(customer?.id);
  // A saldo of 0, or one not known yet, is left out. Points need only a customer and a programme,
  // so a balance of 0 is still passed on.
  return {
    readSaldo,
    saldo:
      customer && saldo?.balance_minor ? { name: customer.name, balance: saldo.balance_minor } : undefined,
    points:
      customer && program
        ? {
            name: customer.name,
            balance: points,
            rate: program.redeem_rate,
            minimum: program.min_redemption_points,
          }
        : undefined,
  };
}
