import { waysThat } from '../money/waysToPay.ts';

/** What brings money at once. A balance must not be made of promises, nor of another balance. */
export const SALDO_TOPUP_RAILS = waysThat(({ group }) => group === 'cash' || group === 'qris');
